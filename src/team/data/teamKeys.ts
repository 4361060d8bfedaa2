export const TEAM_QUERY_KEY = 'team';

/** Team queries are keyed by their account, so that one write renews all of them. */
export function teamScopeKey(accountId: string, workspaceId = 'inbox', scope = 'all') {
  return [TEAM_QUERY_KEY, accountId, workspaceId, scope] as const;
}
