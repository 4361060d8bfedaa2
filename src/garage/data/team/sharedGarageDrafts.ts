import { logFailure } from '@/core/errors/localLog';
import { isAccountSessionCurrent } from '@/core/session/accountSession';
import { leaseKey, type SharedGarageLease } from './sharedGarageLease';

/** An editor's way to hand over its unsaved text when access ends. */
export type SharedGarageDraftHandle = {
  getOwnText: () => string;
  /** Under which the draft is stored on the device. */
  getId?: () => string;
};

const drafts = new Map<string, SharedGarageDraftHandle>();

export function registerSharedGarageDraft(
  lease: SharedGarageLease,
  handle: SharedGarageDraftHandle,
): () => void {
  const key = leaseKey(lease);
  const own = { ...handle };
  drafts.set(key, own);
  return () => {
    if (drafts.get(key) === own) drafts.delete(key);
  };
}

export function takeSharedGarageDraft(lease: SharedGarageLease) {
  const key = leaseKey(lease);
  const handle = drafts.get(key);
  drafts.delete(key);
  return { ownText: readOwnText(lease, handle), ownId: handle?.getId?.() };
}

function readOwnText(
  lease: SharedGarageLease,
  handle: SharedGarageDraftHandle | undefined,
): string {
  if (!handle || !isAccountSessionCurrent(lease.account)) return '';
  try {
    const text = handle.getOwnText() ?? '';
    return text.trim() ? text : '';
  } catch (error) {
    logFailure('Garage: failed to capture own draft', error);
    return '';
  }
}
