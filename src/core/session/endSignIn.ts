import { type AxiosRequestConfig, isCancel } from 'axios';
import { toast } from '@/core/toast';
import { extractErrorMessage } from '../errors/errorTexts';
import { registerPushToken } from '../push/registration';
import { api } from '../service/api';
import { isOutcomeUnknown, refusalStatus, replyOrLook } from '../service/outcome';
import { pollUntil } from '../service/pollUntil';
import { rateLimitMessage, rateLimitRemainingSeconds } from '../service/rateLimit';
import {
  type AccountSession,
  captureAccountSession,
  isAccountSessionCurrent,
} from './accountSession';
import { dropChosenEnd, noteChosenEnd, readChosenEnd } from './chosenEnd';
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
export async function endSignIn(request: Request, doneText: string): Promise<void> {
  const session = captureAccountSession();
  const isEnded = () => !isAccountSessionCurrent(session);
  const wasAsked = (await readChosenEnd(session)) !== null;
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
  await noteChosenEnd(session, doneText);
  try {
    await replyOrLook(request({ _retry: true }), () => look().then(() => undefined));
  } catch (error) {
    if (isEnded()) return;
    if (isOutcomeUnknown(error)) void settleEnd(session);
    else await dropChosenEnd(session);
    if (refusalStatus(error) === 401) await look();
    throw error;
  }
  if (isEnded()) return;
  await useAuth.getState().logout();
  toast.success(doneText);
}

/** Finds out how a request to end the sign-in went whose answer never came, perhaps in an earlier run. */
export async function settleEnd(session: AccountSession): Promise<void> {
  try {
    if ((await readChosenEnd(session)) === null) return;
    const isAlive = await pollUntil(() => look().then(() => true), {
      everyMs: 5_000,
      forMs: 3_600_000,
    });
    if (!isAlive) return;
    await dropChosenEnd(session);
    await registerPushToken();
  } catch (error) {
    if (!isCancel(error)) console.warn('End of the sign-in not settled:', (error as Error).message);
  }
}
