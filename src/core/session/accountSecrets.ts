import { deleteDeviceItem, getDeviceKeys } from '@/platform/store/deviceStore';
import { setSecureItem } from '@/platform/store/secureStore';
import { type AccountSession, accountStorageKey, isAccountSessionCurrent } from './accountSession';
import { deleteMigratedSecureItem, readMigratedSecureItem } from './migratedSecureItem';

/** The account's data that holds keys, encrypted on the device for one account session. */
const SECRETS = ['server_cache', '@settings_cache'] as const;
type AccountSecret = (typeof SECRETS)[number];

export function readAccountSecret(
  base: AccountSecret,
  { id }: AccountSession,
): Promise<string | null> {
  return readMigratedSecureItem(accountStorageKey(base, id));
}

/** Writes nothing after a sign-out: nobody could read or delete it any more. */
export async function writeAccountSecret(
  base: AccountSecret,
  session: AccountSession,
  text: string,
): Promise<void> {
  if (isAccountSessionCurrent(session)) {
    await setSecureItem(accountStorageKey(base, session.id), text);
  }
}

export function deleteAccountSecret(base: AccountSecret, { id }: AccountSession): Promise<void> {
  return deleteMigratedSecureItem(accountStorageKey(base, id));
}

/** Deletes all that was stored for a session that has ended, with `accountStorageKey` or as a secret. */
export async function deleteSessionData(session: AccountSession): Promise<void> {
  // The app starts with a session that has no account.
  if (session.generation === 0) return;
  const deletions = SECRETS.map((base) => deleteAccountSecret(base, session));
  const keys = (await getDeviceKeys()).filter((key) => key.endsWith(`:${session.id}`));
  await Promise.all([...deletions, ...keys.map(deleteDeviceItem)]);
}
