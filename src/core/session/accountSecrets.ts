import { setSecureItem } from '@/platform/store/secureStore';
import { type AccountSession, accountStorageKey, isAccountSessionCurrent } from './accountSession';
import { deleteMovedSecureItem, readMovedSecureItem } from './movedItem';

// Records that carry an account's keys, kept in the secure store under the session's own key.

export function readAccountSecret(base: string, { id }: AccountSession): Promise<string | null> {
  return readMovedSecureItem(accountStorageKey(base, id));
}

/** Writes nothing for a session that was left: it could never be read again, nor deleted. */
export async function writeAccountSecret(
  base: string,
  session: AccountSession,
  text: string,
): Promise<void> {
  if (isAccountSessionCurrent(session)) {
    await setSecureItem(accountStorageKey(base, session.id), text);
  }
}

export function deleteAccountSecret(base: string, { id }: AccountSession): Promise<void> {
  return deleteMovedSecureItem(accountStorageKey(base, id));
}
