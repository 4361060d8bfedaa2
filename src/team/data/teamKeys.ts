export const TEAM_QUERY_KEY = 'team';

/** Team queries are keyed by their account, so that a write can invalidate all of them at once. */
export function teamScopeKey(accountId: string, workspaceId = 'inbox', scope = 'all') {
  return [TEAM_QUERY_KEY, accountId, workspaceId, scope] as const;
}
