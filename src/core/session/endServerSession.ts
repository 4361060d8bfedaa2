import { AxiosError, type AxiosRequestConfig, isCancel } from 'axios';
import { logFailure } from '@/core/errors/localLog';
import { toast } from '@/core/toast';
import { api } from '../api/api';
import { pollUntil } from '../api/pollUntil';
import { rateLimitMessage, rateLimitRemainingSeconds } from '../api/rateLimit';
import {
  clientErrorStatus,
  isOutcomeUnknown,
  isTemporaryFailure,
  verifyWrite,
} from '../api/writeOutcome';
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
 * `config` switches the token refresh off for this request, so that a 401 reaches the caller: it means that
 * nothing was signed out.
 */
type Request = (config: Pick<AxiosRequestConfig, '_retry'>) => Promise<unknown>;

/** Throws without a reply. If the service rejects the tokens, this request signs the app out, like any other. */
const checkSignIn = () => api.get('/auth/me');

/**
 * Runs a `request` that ends the session on the server ("sign out everywhere", "delete account") and signs out
 * here, also when its reply is lost. When it throws and `isOutcomeUnknown`, the session may still end; after any
 * other error nothing has changed.
 */
export async function endServerSession(request: Request, doneText: string): Promise<void> {
  const session = captureAccountSession();
  const isEnded = () => !isAccountSessionCurrent(session);
  const wasAsked = (await readPendingSignOut(session)) !== null;
  // `checkSignIn` would wait for the end of the rate limit without telling the user.
  const pause = rateLimitRemainingSeconds();
  if (pause > 0) throw new Error(rateLimitMessage(pause));
  try {
    // If the session has ended already, a 401 of the request would prove nothing.
    await checkSignIn();
  } catch (error) {
    if (wasAsked && isEnded()) return;
    if (isCancel(error)) throw error;
    const reason = extractErrorMessage(error);
    // Without a response: nobody knows yet what became of the earlier request.
    throw wasAsked && isTemporaryFailure(error) ? new AxiosError(reason) : new Error(reason);
  }
  await markSignOutPending(session, doneText);
  try {
    await verifyWrite(request({ _retry: true }), () => checkSignIn().then(() => undefined), {
      // `checkPendingSignOut` goes on asking while the user is told already.
      answerWithinMs: 0,
    });
  } catch (error) {
    if (isEnded()) return;
    if (isOutcomeUnknown(error)) void checkPendingSignOut(session);
    else await clearPendingSignOut(session);
    if (clientErrorStatus(error) === 401) await checkSignIn();
    throw error;
  }
  if (isEnded()) return;
  // On a full phone the sign-in may stay stored, but the service no longer accepts it.
  await useAuth
    .getState()
    .logout()
    .catch(() => {});
  toast.success(doneText);
}

/** Finds out whether a request of `endServerSession` without a reply, perhaps from an earlier run, took effect. */
export async function checkPendingSignOut(session: AccountSession): Promise<void> {
  try {
    if ((await readPendingSignOut(session)) === null) return;
    const isAlive = await pollUntil(() => checkSignIn().then(() => true), {
      everyMs: 5_000,
      forMs: 3_600_000,
    });
    if (!isAlive) return;
    await clearPendingSignOut(session);
    await registerPushToken();
  } catch (error) {
    if (!isCancel(error)) logFailure('Pending sign-out not checked:', error);
  }
}
