import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import type { TeamState, TeamWorkspace } from '@/records/team';
import type { TeamClient } from '@/team/data/teamClient';
import { isTeamContextDenied } from '@/team/data/teamErrors';
import { resetTeamQueries, useTeamState, useTeamWorkspaces } from '@/team/data/teamQueries';
import { useTeamPrivacy } from '@/team/data/useTeamPrivacy';
import { keepInvitationsTo } from '@/team/owner/invitations';

/** The account's teams, and the one that is open: closed as soon as the user's access to it changes. */
export function useOpenTeam(client: TeamClient) {
  const cache = useQueryClient();
  const state = useTeamState(client);
  const teams = useTeamWorkspaces(client, state.data?.enabled === true);
  const [{ open, resets, droppedId }, setTeam] = useState<{
    open?: TeamWorkspace;
    /** How often a team was closed together with all that is known of the teams. */
    resets: number;
    droppedId?: string;
  }>({ resets: 0 });
  const [hasLostAccess, setHasLostAccess] = useState(false);

  const dropTeam = () =>
    setTeam((team) => (team.open ? { resets: team.resets + 1, droppedId: team.open.id } : team));
  const loseAccess = () => {
    setHasLostAccess(true);
    dropTeam();
  };
  const now = open && followOpenTeam(open, state, teams);
  if (open && !now) loseAccess();
  else if (open !== now) setTeam({ open: now, resets });

  // In an effect, for only then the closed page no longer watches its lists, which would load again.
  useEffect(() => {
    if (resets > 0) void resetTeamQueries(cache);
  }, [cache, resets]);

  const kept = teams.data
    ?.filter(({ id, role }) => role === 'owner' && id !== droppedId)
    .map(({ id }) => id)
    .join();
  useEffect(() => {
    if (kept !== undefined) void keepInvitationsTo(kept.split(','));
  }, [kept]);

  const refresh = async () => {
    const freshState = await state.refetch();
    const freshTeams = await teams.refetch();
    return { freshState, freshTeams };
  };

  const privacy = useTeamPrivacy(async () => {
    const { freshState, freshTeams } = await refresh();
    client.lifetime.assert();
    // This component learns of the new lists a moment later: too late for a page that is shown again now.
    const isLost = open && !followOpenTeam(open, freshState, freshTeams);
    if (isLost) loseAccess();
    return isLost || !(freshState.isError || freshTeams.isError);
  });
  const { hidden, validating, verify } = privacy;

  return {
    state,
    teams,
    refresh,
    open,
    /** The access to an open team was lost since the page was opened. */
    hasLostAccess,
    // Another tab that has lost a team drops what is known of all of them.
    isHidden: hidden || !state.data,
    validating,
    verify,
    openTeam(workspace: TeamWorkspace) {
      setTeam({ open: workspace, resets });
      // A check that failed while no team was open would hide this one.
      if (hidden) void verify();
    },
    closeTeam: () => setTeam({ resets }),
    loseAccess,
    /** For a user who doesn't wait for the check of a hidden team, and gives up what he has typed there. */
    dropTeam,
    /** A request got no reply: the access could have ended too. */
    checkAccess: () => void verify(),
  };
}

type Loaded<Data> = { data: Data | undefined; error: unknown; isFetching: boolean };

/** The open team as the service has it now; undefined once the user's access to it has changed or gone. */
function followOpenTeam(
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
