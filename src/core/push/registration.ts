import axios, { isCancel } from 'axios';
import { askNotificationPermission, getNotificationPermission } from '@/platform/notifications';
import { inTurn } from '@/platform/store/inTurn';
import { api } from '../service/api';
import { pollUntil } from '../service/pollUntil';
import { resolveBaseUrl } from '../service/serviceAddress';
import {
  type AccountSession,
  assertAccountSession,
  captureAccountSession,
} from '../session/accountSession';
import { ensureChannel } from './ownChannel';
import { devicePushToken } from './pushToken';

const REMOVAL_TIMEOUT = 5_000;

/** The account session that this phone's pushes belong to, by its number. */
let registeredGeneration = -1;

const bodyOf = (token: string) => ({ token, platform: 'android' });

/** One change of the phone's owner after another, in the order they were asked for. */
export function queuePushOwnership<T>(task: () => Promise<T>): Promise<T> {
  return inTurn('push ownership', task);
}

/** True when notices may be shown. */
export async function requestNotificationPermissions(): Promise<boolean> {
  try {
    await ensureChannel();
    return (await askNotificationPermission()) === 'granted';
  } catch {
    return false;
  }
}

/** Sends the account's pushes to this phone; true once the service knows. */
export function registerPushToken({ requestPermissions = false } = {}): Promise<boolean> {
  const session = captureAccountSession();
  return queuePushOwnership(async () => {
    try {
      assertAccountSession(session);
      // Sign-in and the first screen both ask for it; who asks for the permission too wants it done anew.
      if (registeredGeneration === session.generation && !requestPermissions) return true;
      const isAllowed =
        (await getNotificationPermission()) === 'granted' ||
        (requestPermissions && (await requestNotificationPermissions()));
      const token = isAllowed && (await devicePushToken());
      if (!token) return false;
      assertAccountSession(session);
      await api.post('/notifications/register-token', bodyOf(token));
      registeredGeneration = session.generation;
      console.info('[Push] Registered');
      return true;
    } catch (error) {
      if (!isCancel(error)) console.error('[Push] Not registered:', (error as Error).message);
      return false;
    }
  });
}

/**
 * Ends the pushes of the account behind the token. After a sign-out, when `session` is the one that follows it,
 * that can be tried for as long as nobody else signs in: without reception the first time fails.
 */
export async function unregisterPushToken(
  accessToken: string | null,
  session: AccountSession = captureAccountSession(),
  forMs = 0,
): Promise<void> {
  // Looked up once: the app may be pointed at another server meanwhile, which must not get the token.
  const address = resolveBaseUrl();
  const remove = () => removePushToken(accessToken, session, address).then(() => true);
  await pollUntil(remove, { everyMs: 10_000, forMs }).catch((error: Error) => {
    if (!isCancel(error)) console.warn('[Push] Not unregistered:', error.message);
  });
}

function removePushToken(
  accessToken: string | null,
  session: AccountSession,
  address: Promise<string>,
): Promise<void> {
  const isOwnedByLater = () => registeredGeneration > session.generation;
  return queuePushOwnership(async () => {
    if (!accessToken || isOwnedByLater()) return;
    const token = await devicePushToken();
    if (!token) return;
    const base = await address;
    if (isOwnedByLater()) return;
    registeredGeneration = -1;
    // Not through `api`, which would send the tokens of whoever is signed in now.
    await axios.delete(`${base}/api/v1/notifications/unregister-token`, {
      data: bodyOf(token),
      headers: { Authorization: `Bearer ${accessToken}` },
      timeout: REMOVAL_TIMEOUT,
    });
  });
}
