import { quoteName } from '@/core/community/communityNames';

/** The user can have the same community as his own, so a post for a team's garage also names the team. */
export const withTeam = (name: string, teamName: string | undefined): string =>
  teamName ? `${name} · команда ${quoteName(teamName)}` : name;
