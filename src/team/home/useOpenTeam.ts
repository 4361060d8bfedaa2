import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import type { TeamWorkspace } from '@/records/team';
import type { TeamClient } from '@/team/data/teamClient';
import { resetTeamQueries, useTeamState, useTeamWorkspaces } from '@/team/data/teamQueries';
import { useTeamPrivacy } from '@/team/data/useTeamPrivacy';
import { keepInvitationsTo } from '@/team/owner/invitations';
import { followOpenTeam } from './followOpenTeam';

/** The account's teams, and the one that is open: closed as soon as the user's access to it changes. */
export function useOpenTeam(client: TeamClient) {
  const cache = useQueryClient();
  const state = useTeamState(client);
  const teams = useTeamWorkspaces(client, state.data?.enabled === true);
  const [{ open, losses, lostId }, setTeam] = useState<{
    open?: TeamWorkspace;
    losses: number;
    lostId?: string;
  }>({ losses: 0 });

  const loseAccess = () =>
    setTeam((team) => (team.open ? { losses: team.losses + 1, lostId: team.open.id } : team));
  const now = open && followOpenTeam(open, state, teams);
  if (open && !now) loseAccess();
  else if (open !== now) setTeam({ open: now, losses });

  // In an effect, for only then the closed page no longer watches its lists, which would load again.
  useEffect(() => {
    if (losses > 0) void resetTeamQueries(cache);
  }, [cache, losses]);

  const kept = teams.data
    ?.filter(({ id, role }) => role === 'owner' && id !== lostId)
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
  const { hidden, validating, hide, verify } = privacy;

  return {
    state,
    teams,
    refresh,
    open,
    /** How often the access to an open team was lost since the page was opened. */
    losses,
    // Another tab that has lost a team drops what is known of all of them.
    isHidden: hidden || validating || !state.data,
    validating,
    verify,
    openTeam(workspace: TeamWorkspace) {
      setTeam({ open: workspace, losses });
      // A check that failed while no team was open would hide this one.
      if (hidden) void verify();
    },
    closeTeam: () => setTeam({ losses }),
    loseAccess,
    /** A request got no reply: the access could have ended too. */
    checkAccess() {
      hide();
      void verify();
    },
  };
}
