import { setSecureItem } from '@/platform/store/secureStore';
import { type AccountSession, accountStorageKey, isAccountSessionCurrent } from './accountSession';
import { deleteMigratedSecureItem, readMigratedSecureItem } from './migratedSecureItem';

// The account's data that holds keys, encrypted on the device for one account session.

export function readAccountSecret(base: string, { id }: AccountSession): Promise<string | null> {
  return readMigratedSecureItem(accountStorageKey(base, id));
}

/** Writes nothing after a sign-out: nobody could read or delete it any more. */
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
  return deleteMigratedSecureItem(accountStorageKey(base, id));
}
