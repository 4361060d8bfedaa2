/*
 * Gives the owner's pages the lists of one team: members, sent invitations and the communities
 * that can be connected. Each hook pairs a loader, which checks the reply against a schema, with a
 * cache key made of the account, the team and the list's name. The small functions at the end
 * decide who counts as an editor and what a member is called.
 */
import { useQuery } from '@tanstack/react-query';
import { listOf } from '@/core/api/validateReply';
import {
  TeamAvailableCommunitySchema,
  TeamInvitationSchema,
  type TeamMember,
  TeamMemberSchema,
} from '@/records/team';
import type { TeamClient } from '@/team/data/teamClient';
import { teamScopeKey } from '@/team/data/teamKeys';
import { liveOptions } from '@/team/data/teamQueries';
import { usePolling } from '@/ui/usePolling';

/** A team in the hands of its owner. */
export type OwnedTeam = { client: TeamClient; workspaceId: string };

/**
 * Carries no slash at the end, so callers add their own part: `/team/workspaces/7` becomes
 * `/team/workspaces/7/members`.
 */
export const teamPath = ({ workspaceId }: OwnedTeam) => `/team/workspaces/${workspaceId}`;

export const loadMembers = (team: OwnedTeam) =>
  team.client.request('get', `${teamPath(team)}/members`, listOf(TeamMemberSchema));

export const loadSentInvitations = (team: OwnedTeam) =>
  team.client.request('get', `${teamPath(team)}/invitations`, listOf(TeamInvitationSchema));

const loadAvailable = (team: OwnedTeam) =>
  team.client.request(
    'get',
    `${teamPath(team)}/available-communities`,
    listOf(TeamAvailableCommunitySchema),
  );

/**
 * The name must differ for each list, or two of them would share one cache entry. Account and team
 * in the key keep the lists of different accounts and teams apart.
 */
const getOptions = ({ client, workspaceId }: OwnedTeam, name: string) => ({
  ...liveOptions,
  queryKey: [...teamScopeKey(client.lifetime.account.id, workspaceId), name],
});

export const useMembers = (team: OwnedTeam) =>
  useQuery({
    ...getOptions(team, 'members'),
    queryFn: () => loadMembers(team),
    ...usePolling('team'),
  });

/**
 * Polled like the members, because a colleague's answer changes both lists without any action of
 * the owner.
 */
export const useSentInvitations = (team: OwnedTeam) =>
  useQuery({
    ...getOptions(team, 'owner-invitations'),
    queryFn: () => loadSentInvitations(team),
    ...usePolling('team'),
  });

/** The communities of the owner's account, those of the team among them. */
export const useAvailableCommunities = (team: OwnedTeam) =>
  useQuery({ ...getOptions(team, 'available'), queryFn: () => loadAvailable(team) });

/**
 * Both conditions are needed: an editor who isn't active is left out, and so is an active member
 * with another role.
 */
export const isActiveEditor = ({ role, state }: TeamMember) =>
  role === 'editor' && state === 'active';

/**
 * `||` and not `??`, so an empty address also gives way to the name.
 */
export const getMemberName = ({ email, display_name }: TeamMember) => email || display_name;

/** The name beside an e-mail address. The service calls members without one "Участник". */
export const getOwnName = ({ email, display_name }: TeamMember) =>
  email && display_name !== 'Участник' ? display_name : undefined;
