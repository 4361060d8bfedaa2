import axios, { isCancel } from 'axios';
import { logFailure } from '@/core/errors/localLog';
import {
  askNotificationPermission,
  deletePushToken,
  getNotificationPermission,
} from '@/platform/notifications';
import { runSerially } from '@/platform/store/runSerially';
import { deleteSecureItem, getSecureItem, setSecureItem } from '@/platform/store/secureStore';
import { api } from '../api/api';
import { pollUntil } from '../api/pollUntil';
import { resolveBaseUrl } from '../api/serviceAddress';
import { clientErrorStatus } from '../api/writeOutcome';
import {
  type AccountSession,
  assertAccountSession,
  captureAccountSession,
} from '../session/accountSession';
import { runInAccountQueue } from '../session/runInAccountQueue';
import { ensureChannel } from './notificationChannel';
import { devicePushToken } from './pushToken';

const REMOVAL_TIMEOUT = 5_000;
const RETRY_MS = 10_000;

/** The push token that was registered, and the service's address at that time. */
type Registration = {
  token: string;
  address: string;
  /** The access token of an account that has signed out, but whose pushes could not be unregistered yet. */
  formerAccessToken?: string;
};

const KEY = 'push_registration';

/** Kept here too, for a phone that is too full to store it. */
let known: Registration | undefined;

const readRegistration = async (): Promise<Registration | null> =>
  known ?? JSON.parse((await getSecureItem(KEY)) ?? 'null');

function storeRegistration(registration: Registration): Promise<void> {
  known = registration;
  return setSecureItem(KEY, JSON.stringify(registration)).catch(warn);
}

/** The generation of the account session that this phone's pushes are registered for. */
let registeredGeneration = -1;

const toTokenBody = (token: string) => ({ token, platform: 'android' });

/** A queue for registering and unregistering, so that the last sign-in or sign-out decides who gets the pushes. */
export function queuePushOwnership<T>(task: () => Promise<T>): Promise<T> {
  return runSerially('push ownership', task);
}

/** Asks the user for the permission; resolves with true when notices may be shown. */
export async function requestNotificationPermissions(): Promise<boolean> {
  try {
    await ensureChannel();
    return (await askNotificationPermission()) === 'granted';
  } catch {
    return false;
  }
}

/** Ends the retries of the latest registration. */
let retries = new AbortController();

/**
 * Registers this phone for the account's pushes; resolves with true when the service has confirmed it. Without a
 * connection it goes on trying for ten minutes, or until the next call, which takes over. It tries only once when it
 * asks for the permission: then somebody waits.
 */
export async function registerPushToken({ requestPermissions = false } = {}): Promise<boolean> {
  const session = captureAccountSession();
  async function register(): Promise<boolean | undefined> {
    // Sign-in and the first screen both call this. A call that asks for the permission always registers again.
    if (registeredGeneration === session.generation && !requestPermissions) return true;
    const isAllowed =
      (await getNotificationPermission()) === 'granted' ||
      (requestPermissions && (await requestNotificationPermissions()));
    if (!isAllowed) return false;
    // A sign-out may be giving up the phone's token just now.
    await queuePushOwnership(async () => {});
    const token = await devicePushToken();
    // Only now, because a sign-out would have to wait for the token too.
    return token ? queuePushOwnership(() => claimPushes(token, session)) : undefined;
  }
  const attempt = () =>
    runInAccountQueue('push registration', register).catch((error) => {
      if (!isCancel(error)) console.error('[Push] Not registered:', error.message);
      throw error;
    });
  if (!requestPermissions) {
    retries.abort();
    retries = new AbortController();
  }
  const forMs = requestPermissions ? 0 : 600_000;
  const polling = { everyMs: RETRY_MS, forMs, signal: retries.signal };
  const isRegistered = await pollUntil(attempt, polling).catch(() => false);
  return isRegistered ?? false;
}

async function claimPushes(token: string, session: AccountSession): Promise<true> {
  assertAccountSession(session);
  await storeRegistration({ token, address: await resolveBaseUrl() });
  assertAccountSession(session);
  await api.post('/notifications/register-token', toTokenBody(token), { _anyReply: true });
  registeredGeneration = session.generation;
  console.info('[Push] Registered');
  return true;
}

/** Unregisters the pushes of an account that signs out. When offline, `finishUnregistration` retries it later. */
export async function unregisterPushToken(
  accessToken: string | null,
  session = captureAccountSession(),
): Promise<void> {
  if (!accessToken) return;
  const markFormerAccount = async () => {
    // The pushes belong to the next account already.
    if (registeredGeneration > session.generation) return;
    const registration = await readRegistration();
    if (registration) await storeRegistration({ ...registration, formerAccessToken: accessToken });
  };
  // No need to wait: the queue runs the next account's registration after this.
  void queuePushOwnership(markFormerAccount).catch(warn);
  await finishUnregistration();
}

/** Unregisters the pushes of an account that has signed out, perhaps before a restart; retries for `forMs`. */
export async function finishUnregistration(forMs = 0): Promise<void> {
  await pollUntil(() => queuePushOwnership(unregisterFormerAccount), {
    everyMs: RETRY_MS,
    forMs,
  }).catch(warn);
}

async function unregisterFormerAccount(): Promise<true> {
  const registration = await readRegistration();
  if (!registration?.formerAccessToken) return true;
  const { token, address, formerAccessToken } = registration;
  registeredGeneration = -1;
  try {
    // Not through `api`, which sends the current account's token.
    await axios.delete(`${address}/api/v1/notifications/unregister-token`, {
      data: toTokenBody(token),
      headers: { Authorization: `Bearer ${formerAccessToken}` },
      timeout: REMOVAL_TIMEOUT,
    });
  } catch (error) {
    if (clientErrorStatus(error) !== 401) throw error;
    // The access token has expired, so the service goes on sending the account's pushes to this phone.
    await deletePushToken();
  }
  known = undefined;
  await deleteSecureItem(KEY);
  return true;
}

function warn(error: Error) {
  if (!isCancel(error)) logFailure('[Push]', error);
}
