import { isAccountSessionCurrent } from '@/core/session/accountSession';
import { getDraftKey } from '@/core/session/draftKeys';
import { type DraftStore, deleteAllDrafts } from '@/drafts/draftStore';
import { isSharedGarageLeaseCurrent } from './sharedGarageAccess';
import type { SharedGarageLease } from './sharedGarageLease';

/** Call it while the lease's account is signed in: the key names that account. */
export const sharedGarageDraftStorageKey = ({ scopeKey }: SharedGarageLease): string =>
  getDraftKey(`creativity_shared_draft_backup:${scopeKey}`);

/** Where unsaved work for a team's garage is kept, for as long as the access lasts. */
export const teamDraftStore = (lease: SharedGarageLease): DraftStore => ({
  key: sharedGarageDraftStorageKey(lease),
  isCurrent: () => isSharedGarageLeaseCurrent(lease),
});

/**
 * Returns a function that deletes the garage's unsaved work. Only the storage key is taken now, while the
 * lease's account is still signed in.
 */
export function captureSharedGarageDraftCleanup(lease: SharedGarageLease): () => Promise<void> {
  if (!isAccountSessionCurrent(lease.account)) return async () => {};
  const key = sharedGarageDraftStorageKey(lease);
  return () => deleteAllDrafts({ key });
}
