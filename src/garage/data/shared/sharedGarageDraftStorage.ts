import { accountStorageKey, isAccountSessionCurrent } from '@/core/session/accountSession';
import { dropAllWork, type WorkPlace } from '@/post/unsaved/unsavedWork';
import { isSharedGarageLeaseCurrent } from './sharedGarageAccess';
import type { SharedGarageLease } from './sharedGarageLease';

export function sharedGarageDraftStorageKey({ scopeKey, account }: SharedGarageLease): string {
  return accountStorageKey(`@creativity_shared_draft_backup:${scopeKey}`, account.id);
}

/** Where unsaved work for a team's garage is kept, for as long as the access lasts. */
export const sharedGarageWorkPlace = (lease: SharedGarageLease): WorkPlace => ({
  key: sharedGarageDraftStorageKey(lease),
  isCurrent: () => isSharedGarageLeaseCurrent(lease),
});

/** Returns what deletes the garage's unsaved work; asked for while the lease still counts. */
export function captureSharedGarageDraftCleanup(lease: SharedGarageLease): () => Promise<void> {
  if (!isAccountSessionCurrent(lease.account)) return async () => {};
  return () => dropAllWork({ key: sharedGarageDraftStorageKey(lease), isCurrent: () => true });
}
