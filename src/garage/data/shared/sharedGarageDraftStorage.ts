import { accountStorageKey, isAccountSessionCurrent } from '@/core/session/accountSession';
import { deleteDeviceItem } from '@/platform/deviceStore';
import { inTurn } from '@/platform/inTurn';
import type { SharedGarageLease } from './sharedGarageLease';

export function sharedGarageDraftStorageKey({ scopeKey, account }: SharedGarageLease): string {
  return accountStorageKey(`@creativity_shared_draft_backup:${scopeKey}`, account.id);
}

const queueOf = (key: string) => `draft-backup:${key}`;

/** Backups of drafts are written and read through here, so that a late write never wins. */
export function queueSharedGarageDraftStorage<T>(key: string, task: () => Promise<T>): Promise<T> {
  return inTurn(queueOf(key), task);
}

export function awaitSharedGarageDraftWrites(key: string): Promise<void> {
  return inTurn(queueOf(key), async () => {});
}

/** Returns what deletes the scope's backup; asked for while the lease still counts. */
export function captureSharedGarageDraftCleanup(lease: SharedGarageLease): () => Promise<void> {
  const key = sharedGarageDraftStorageKey(lease);
  if (!isAccountSessionCurrent(lease.account)) return async () => {};
  return () =>
    queueSharedGarageDraftStorage(key, () => deleteDeviceItem(key)).catch((error: Error) => {
      console.warn('Garage: failed to clear revoked scoped backup', error?.message);
    });
}
