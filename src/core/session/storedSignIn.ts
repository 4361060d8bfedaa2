import { deleteSecureItem, getSecureItem, setSecureItem } from '@/platform/store/secureStore';
import { type AccountSession, assertAccountSession, newAccountSessionId } from './accountSession';
import type { SignOut } from './signInEvents';

type StoredSignIn = {
  accessToken: string;
  refreshToken: string;
  cacheSessionId: string;
  /** Set while a sign-out deletes the account's data: after a crash the next start repeats it. */
  unfinishedSignOut?: Omit<SignOut, 'accessToken'>;
};

const key = 'auth_session_v2';
const olderAccessKey = 'auth_access_token';
const olderRefreshKey = 'auth_refresh_token';

let writes: Promise<unknown> = Promise.resolve();

export async function readAuthSession(): Promise<StoredSignIn | undefined> {
  await writes;
  const text = await getSecureItem(key);
  if (text) {
    const record = JSON.parse(text) as Partial<StoredSignIn> | null;
    const whole =
      typeof record?.accessToken === 'string' &&
      typeof record.refreshToken === 'string' &&
      typeof record.cacheSessionId === 'string' &&
      record.cacheSessionId !== '';
    return whole ? (record as StoredSignIn) : undefined;
  }
  const [accessToken, refreshToken] = await Promise.all([
    getSecureItem(olderAccessKey),
    getSecureItem(olderRefreshKey),
  ]);
  if (!accessToken || !refreshToken) return undefined;
  return { accessToken, refreshToken, cacheSessionId: newAccountSessionId() };
}

/** Queues a write of the sign-in, or its deletion; throws when the session has changed before its turn. */
export function persistAuthSession(session: AccountSession, record?: StoredSignIn): Promise<void> {
  const write = writes.then(async () => {
    assertAccountSession(session);
    if (record) await setSecureItem(key, JSON.stringify(record));
    else await deleteSecureItem(key);
    await Promise.all([deleteSecureItem(olderAccessKey), deleteSecureItem(olderRefreshKey)]);
  });
  writes = write.catch(() => {});
  return write;
}
