import type { QueryClient, QueryKey } from '@tanstack/react-query';
import { reportSharedGarageEvent } from './sharedGarageAccess';
import { captureSharedGarageDraftCleanup } from './sharedGarageDraftStorage';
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
  const ofScope = {
    predicate: ({ queryKey }: { queryKey: QueryKey }) => isSharedGarageCacheKey(queryKey, scopeKey),
  };
  void client.cancelQueries(ofScope);
  client.removeQueries(ofScope);
}

type End = { reason: 'access' | 'focus' | 'silent'; detail?: string };

/**
 * Ends access to a team's garage: the editor's own text goes to whoever shows the notice, then
 * nothing of the team's stays on the device. False when access had ended before.
 */
export function revokeSharedGarageScope(
  lease: SharedGarageLease,
  client: QueryClient,
  { reason, detail }: End,
): boolean {
  const deleteBackup = captureSharedGarageDraftCleanup(lease);
  const type = reason === 'silent' ? 'fallback' : 'revoke';
  if (!reportSharedGarageEvent(lease, { type, reason, detail })) return false;
  void deleteBackup();
  purgeSharedGarageScopeCache(lease, client);
  return true;
}
