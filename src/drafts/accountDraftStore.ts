import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';
import { unsavedKey } from '@/core/session/unsavedKeys';
import type { UnsavedKind } from './unsavedKinds';
import type { DraftStore } from './unsavedWork';

/** Where the account that is signed in now keeps its unsaved work of one kind. */
export function accountDraftStore(kind: UnsavedKind): DraftStore {
  const owner = captureAccountSession();
  return { key: unsavedKey(kind), isCurrent: () => isAccountSessionCurrent(owner) };
}
