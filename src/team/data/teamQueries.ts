import { type QueryClient, useQuery } from '@tanstack/react-query';
import { listOf } from '@/core/api/validateReply';
import {
  TeamCommunitySchema,
  TeamInvitationSchema,
  type TeamState,
  TeamStateSchema,
  TeamWorkspaceSchema,
} from '@/records/team';
import { usePolling } from '@/ui/usePolling';
import type { TeamClient } from './teamClient';
import { teamErrorCode } from './teamErrors';
import { TEAM_QUERY_KEY, teamScopeKey } from './teamKeys';

const DISABLED: TeamState = { enabled: false, email: '', email_verified: false };

/** Others change all of this, and the screens show failures themselves. */
export const liveOptions = { retry: false, staleTime: 0, meta: { silent: true } } as const;

export async function loadTeamState(client: TeamClient): Promise<TeamState> {
  try {
    return await client.request('get', '/team/state', TeamStateSchema);
  } catch (error) {
    if (teamErrorCode(error) === 'feature_disabled') return DISABLED;
    throw error;
  }
}

type Polled = 'team' | 'teamInvitations';

/** Pages about something else ("teamInvitations") don't ask again at each visit. */
function useTeamPolling(polled: Polled) {
  const polling = usePolling(polled);
  return { ...polling, staleTime: polled === 'team' ? 0 : polling.refetchInterval };
}

export const teamStateKey = (accountId: string) => [...teamScopeKey(accountId), 'state'] as const;

/** Whether the account has teams at all, and its address, to which invitations are sent. */
export const useTeamState = (client: TeamClient, polled: Polled = 'team') =>
  useQuery({
    ...liveOptions,
    ...useTeamPolling(polled),
    queryKey: teamStateKey(client.lifetime.account.id),
    queryFn: () => loadTeamState(client),
  });

export const loadTeamWorkspaces = (client: TeamClient) =>
  client.request('get', '/team/workspaces', listOf(TeamWorkspaceSchema));

export const teamWorkspacesKey = (accountId: string) =>
  [...teamScopeKey(accountId), 'workspaces'] as const;

/** The teams that the account owns or edits for. */
export const useTeamWorkspaces = (client: TeamClient, enabled: boolean) =>
  useQuery({
    ...liveOptions,
    ...usePolling('team'),
    queryKey: teamWorkspacesKey(client.lifetime.account.id),
    queryFn: () => loadTeamWorkspaces(client),
    enabled,
  });

export const loadTeamCommunities = (client: TeamClient, workspaceId: string) =>
  client.request('get', `/team/workspaces/${workspaceId}/communities`, listOf(TeamCommunitySchema));

/** The communities of a team; for an editor only those that are open to him. */
export const useTeamCommunities = (client: TeamClient, workspaceId: string) =>
  useQuery({
    ...liveOptions,
    ...usePolling('team'),
    queryKey: [...teamScopeKey(client.lifetime.account.id, workspaceId), 'communities'],
    queryFn: () => loadTeamCommunities(client, workspaceId),
  });

export const loadTeamInvitations = (client: TeamClient) =>
  client.request('get', '/team/invitations', listOf(TeamInvitationSchema));

export const teamInvitationsQuery = (client: TeamClient) => ({
  ...liveOptions,
  queryKey: [...teamScopeKey(client.lifetime.account.id), 'invitations'],
  queryFn: () => loadTeamInvitations(client),
});

/** The invitations that the account has received. */
export const useTeamInvitations = (client: TeamClient, polled: Polled, enabled = true) =>
  useQuery({ ...teamInvitationsQuery(client), ...useTeamPolling(polled), enabled });

/** Drops everything that is known of the account's teams. What is still on a screen loads again. */
export async function resetTeamQueries(cache: QueryClient): Promise<void> {
  const filter = { queryKey: [TEAM_QUERY_KEY] };
  await cache.cancelQueries(filter);
  cache.removeQueries({ ...filter, type: 'inactive' });
  await cache.resetQueries(filter);
}
