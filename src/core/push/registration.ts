import axios, { isCancel } from 'axios';
import { askNotificationPermission, getNotificationPermission } from '@/platform/notifications';
import { runSerially } from '@/platform/store/runSerially';
import { deleteSecureItem, getSecureItem, setSecureItem } from '@/platform/store/secureStore';
import { api } from '../api/api';
import { clientErrorStatus } from '../api/outcome';
import { pollUntil } from '../api/pollUntil';
import { resolveBaseUrl } from '../api/serviceAddress';
import { assertAccountSession, captureAccountSession } from '../session/accountSession';
import { ensureChannel } from './ownChannel';
import { devicePushToken } from './pushToken';

const REMOVAL_TIMEOUT = 5_000;

/** Under which token, and where, the service was asked to send pushes to this phone. */
type Registration = {
  token: string;
  address: string;
  /** The access token of the account that has left since: its pushes are still to be ended. */
  leaver?: string;
};

const KEY = 'push_registration';

const readRegistration = async (): Promise<Registration | null> =>
  JSON.parse((await getSecureItem(KEY)) ?? 'null');

const keepRegistration = (registration: Registration) =>
  setSecureItem(KEY, JSON.stringify(registration));

/** The account session that this phone's pushes belong to, by its number. */
let registeredGeneration = -1;

const bodyOf = (token: string) => ({ token, platform: 'android' });

/** One change of the phone's owner after another, in the order they were asked for. */
export function queuePushOwnership<T>(task: () => Promise<T>): Promise<T> {
  return runSerially('push ownership', task);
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
      await keepRegistration({ token, address: await resolveBaseUrl() }).catch(warn);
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

/** Ends the pushes of the account behind the token; without reception `finishUnregistration` has to go on. */
export async function unregisterPushToken(
  accessToken: string | null,
  session = captureAccountSession(),
): Promise<void> {
  if (!accessToken) return;
  const noteLeaver = async () => {
    // Whoever has signed in since gets this phone's pushes.
    if (registeredGeneration > session.generation) return;
    const registration = await readRegistration();
    if (registration) await keepRegistration({ ...registration, leaver: accessToken });
  };
  // Not waited for: whoever signs in now registers after the removal.
  void queuePushOwnership(noteLeaver).catch(warn);
  await finishUnregistration();
}

/** Ends the pushes of an account that has left, perhaps in an earlier run. Whoever signs in takes them over. */
export async function finishUnregistration(forMs = 0): Promise<void> {
  await pollUntil(() => queuePushOwnership(removeLeaver), { everyMs: 10_000, forMs }).catch(warn);
}

async function removeLeaver(): Promise<true> {
  const registration = await readRegistration();
  if (!registration?.leaver) return true;
  const { token, address, leaver } = registration;
  registeredGeneration = -1;
  try {
    // Not through `api`, which would send the tokens of whoever is signed in now.
    await axios.delete(`${address}/api/v1/notifications/unregister-token`, {
      data: bodyOf(token),
      headers: { Authorization: `Bearer ${leaver}` },
      timeout: REMOVAL_TIMEOUT,
    });
  } catch (error) {
    // Only a sign-in that counts no longer can't be used for it later either.
    if (clientErrorStatus(error) !== 401) throw error;
  }
  await deleteSecureItem(KEY);
  return true;
}

function warn(error: Error) {
  if (!isCancel(error)) console.warn('[Push]', error.message);
}
