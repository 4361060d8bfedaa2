import type { QueryClient, QueryKey } from '@tanstack/react-query';
import { deleteAllDrafts } from '@/drafts/draftStore';
import { reportSharedGarageEvent } from './sharedGarageAccess';
import { teamDraftStore } from './sharedGarageDraftStorage';
import type { SharedGarageLease } from './sharedGarageLease';

const SCOPE_FAMILIES = [
  'garage',
  'garage-profile',
  'trash',
  'stories',
  'garage-neighbors',
  'vk-postponed',
];

export function isSharedGarageCacheKey(queryKey: QueryKey, scopeKey: string): boolean {
  return queryKey[1] === scopeKey && SCOPE_FAMILIES.includes(String(queryKey[0]));
}

export function purgeSharedGarageScopeCache(
  { scopeKey }: SharedGarageLease,
  client: QueryClient,
): void {
  const scopeFilter = {
    predicate: ({ queryKey }: { queryKey: QueryKey }) => isSharedGarageCacheKey(queryKey, scopeKey),
  };
  void client.cancelQueries(scopeFilter);
  client.removeQueries(scopeFilter);
}

type Revocation = { reason: 'access' | 'focus' | 'silent'; detail?: string };

/**
 * Ends access to a team's garage. The editor's own unsaved text goes along with the event, for the
 * notice; then the team's drafts and cached data are deleted. False when access had ended before.
 */
export function revokeSharedGarageScope(
  lease: SharedGarageLease,
  client: QueryClient,
  { reason, detail }: Revocation,
): boolean {
  const drafts = teamDraftStore(lease);
  const type = reason === 'silent' ? 'fallback' : 'revoke';
  if (!reportSharedGarageEvent(lease, { type, reason, detail })) return false;
  void deleteAllDrafts(drafts);
  purgeSharedGarageScopeCache(lease, client);
  return true;
}
