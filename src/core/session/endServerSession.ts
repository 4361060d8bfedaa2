import { type AxiosRequestConfig, isCancel } from 'axios';
import { toast } from '@/core/toast';
import { api } from '../api/api';
import { clientErrorStatus, isOutcomeUnknown, verifyWrite } from '../api/outcome';
import { pollUntil } from '../api/pollUntil';
import { rateLimitMessage, rateLimitRemainingSeconds } from '../api/rateLimit';
import { extractErrorMessage } from '../errors/errorTexts';
import { registerPushToken } from '../push/registration';
import {
  type AccountSession,
  captureAccountSession,
  isAccountSessionCurrent,
} from './accountSession';
import { clearPendingSignOut, markSignOutPending, readPendingSignOut } from './pendingSignOut';
import { useAuth } from './useAuth';

/**
 * Goes out with this configuration: refused for its sign-in it has ended nothing, which a renewal on the way
 * would hide.
 */
type Request = (config: Pick<AxiosRequestConfig, '_retry'>) => Promise<unknown>;

/** Fails while nobody answers. A sign-in that the service refuses ends here, as with every request. */
const look = () => api.get('/auth/me');

/**
 * Signs out after `request` has ended the sign-in at the service, also when its reply got lost on the way.
 * A failure after which `isOutcomeUnknown` leaves open whether it has; anything else has changed nothing.
 */
export async function endServerSession(request: Request, doneText: string): Promise<void> {
  const session = captureAccountSession();
  const isEnded = () => !isAccountSessionCurrent(session);
  const wasAsked = (await readPendingSignOut(session)) !== null;
  // The look would wait for the end of the pause without a word.
  const pause = rateLimitRemainingSeconds();
  if (pause > 0) throw new Error(rateLimitMessage(pause));
  try {
    // A sign-in that something else has ended before says nothing about the request.
    await look();
  } catch (error) {
    if (wasAsked && isEnded()) return;
    throw isCancel(error) ? error : new Error(extractErrorMessage(error));
  }
  await markSignOutPending(session, doneText);
  try {
    await verifyWrite(request({ _retry: true }), () => look().then(() => undefined));
  } catch (error) {
    if (isEnded()) return;
    if (isOutcomeUnknown(error)) void checkPendingSignOut(session);
    else await clearPendingSignOut(session);
    if (clientErrorStatus(error) === 401) await look();
    throw error;
  }
  if (isEnded()) return;
  await useAuth.getState().logout();
  toast.success(doneText);
}

/** Finds out how a request to end the sign-in went whose answer never came, perhaps in an earlier run. */
export async function checkPendingSignOut(session: AccountSession): Promise<void> {
  try {
    if ((await readPendingSignOut(session)) === null) return;
    const isAlive = await pollUntil(() => look().then(() => true), {
      everyMs: 5_000,
      forMs: 3_600_000,
    });
    if (!isAlive) return;
    await clearPendingSignOut(session);
    await registerPushToken();
  } catch (error) {
    if (!isCancel(error)) console.warn('End of the sign-in not settled:', (error as Error).message);
  }
}
