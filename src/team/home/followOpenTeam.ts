import type { TeamState, TeamWorkspace } from '@/records/team';
import { isTeamContextDenied } from '@/team/data/teamErrors';

type Loaded<Data> = { data: Data | undefined; error: unknown; isFetching: boolean };

/** The open team as the service has it now; undefined once the user's access to it has changed or gone. */
export function followOpenTeam(
  open: TeamWorkspace,
  state: Loaded<TeamState>,
  teams: Loaded<TeamWorkspace[]>,
): TeamWorkspace | undefined {
  if (state.data?.enabled === false) return undefined;
  if (isTeamContextDenied(state.error) || isTeamContextDenied(teams.error)) return undefined;
  // While it loads, the list can be older than a team that was just created.
  if (!teams.data || teams.isFetching || teams.error) return open;
  const now = teams.data.find(({ id }) => id === open.id);
  return now?.access_version === open.access_version ? now : undefined;
}
