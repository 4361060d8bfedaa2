import { type AxiosResponse, isAxiosError, isCancel } from 'axios';
import {
  assertAccountSession,
  captureAccountSession,
  subscribeAccountSession,
} from '../session/accountSession';
import { mayHaveReachedVk } from './mayHaveReachedVk';
import { isVkRead, VkApiError } from './VkApiError';

/**
 * The 4xx status with which the service itself rejected a request, so that nothing was changed. Undefined for
 * every other failure: after no reply, a 5xx or a web page in its place, the outcome is unknown.
 */
export function clientErrorStatus(error: unknown): number | undefined {
  const response = isAxiosError(error) ? error.response : undefined;
  if (!response || response.status < 400 || response.status >= 500) return undefined;
  // A proxy before the service gave up waiting, or answered with a page of its own.
  if (response.status === 408 || isWebPage(response)) return undefined;
  return mayHaveReachedVk(response.data?.detail) ? undefined : response.status;
}

/**
 * True when the write itself was rejected, by the service or by VK, so that it has changed nothing. False when only
 * the check after a write was rejected, because that doesn't tell what the write has done.
 */
export function wasRefused(error: unknown): boolean {
  if (isOfRead(error)) return false;
  return error instanceof VkApiError ? !error.isUnsure : clientErrorStatus(error) !== undefined;
}

/** The request would have changed nothing anyway. */
function isOfRead(error: unknown): boolean {
  if (error instanceof VkApiError) return isVkRead(error.method);
  const { method, _isRead } = (isAxiosError(error) && error.config) || {};
  return method === 'get' || _isRead === true;
}

/** Errors whose outcome was unknown, until a check showed that the write had not taken effect. */
const notApplied = new WeakSet<object>();

/** Errors of a repeated write that tell nothing about its first attempt, whose outcome was unknown. */
const leftOpen = new WeakSet<object>();

/** For whatever ends a repetition before it was sent: what became of the first attempt is as unknown as before. */
export function leaveOutcomeOpen(error: unknown): void {
  if (!isCancel(error)) leftOpen.add(error as object);
}

const openWrites = new Set<string>();
subscribeAccountSession(() => openWrites.clear());

/** Runs a write that looks up something first, and that the user may press again. `id` names what it changes. */
export async function runRepeatable<Reply>(
  id: string,
  write: () => Promise<Reply>,
): Promise<Reply> {
  try {
    const reply = await write();
    openWrites.delete(id);
    return reply;
  } catch (error) {
    if (openWrites.has(id)) leaveOutcomeOpen(error);
    if (isOutcomeUnknown(error)) openWrites.add(id);
    else if (!isCancel(error)) openWrites.delete(id);
    throw error;
  }
}

/**
 * True when the failed write may have taken effect all the same: check before a retry, and tell the user that
 * it is uncertain until then. False for a cancelled request, whose outcome nobody waits for any more.
 */
export function isOutcomeUnknown(error: unknown): boolean {
  if (notApplied.has(error as object)) return false;
  return leftOpen.has(error as object) || (isUnanswered(error) && !isOfRead(error));
}

/** No reply, or none that tells anything. */
function isUnanswered(error: unknown): boolean {
  if (error instanceof VkApiError) return error.isUnsure;
  return isAxiosError(error) && !isCancel(error) && clientErrorStatus(error) === undefined;
}

/** True when a request that only reads can succeed a moment later, so that its failure tells nothing. */
export function isTemporaryFailure(error: unknown): boolean {
  if (isUnanswered(error)) return true;
  if (!isAxiosError(error) || isCancel(error)) return false;
  return error.response?.status === 429 || error.config?._isNotRenewed === true;
}

/** How long a check goes on asking what became of a write, and how often. */
const ANSWER_WITHIN_MS = 10_000;
const ASK_EVERY_MS = 1000;

/**
 * Repeats a question about a write until the service answers it: the line that has lost the reply is often down for a
 * moment longer. Throws the last failure when the time is up.
 */
export async function askUntilAnswered<Answer>(
  ask: () => Promise<Answer>,
  withinMs = ANSWER_WITHIN_MS,
): Promise<Answer> {
  const session = captureAccountSession();
  for (const end = Date.now() + withinMs; ; ) {
    try {
      return await ask();
    } catch (error) {
      if (!isTemporaryFailure(error) || Date.now() >= end) throw error;
    }
    await pause(ASK_EVERY_MS);
    assertAccountSession(session);
  }
}

/**
 * Thrown by a check of a write: by now it is done, but not as asked, as when a colleague has banned somebody for
 * another term. The message tells how; pressing again asks for the own wish.
 */
export class DoneOtherwiseError extends Error {
  override name = 'DoneOtherwiseError';
}

type Verification = {
  /** Which failures leave the outcome open; by default `isOutcomeUnknown`. */
  isUncertain?: (error: unknown) => unknown;
  /** Less for whoever can't wait until the service answers again. */
  answerWithinMs?: number;
};

/**
 * Waits for a write, and verifies it when its outcome is unknown: `findResult` then returns what the reply
 * would have been, or undefined when the write has not taken effect, and throws when it can't tell, or a
 * `DoneOtherwiseError`. It is called again until the service answers, for about ten seconds.
 */
export async function verifyWrite<Reply>(
  write: Promise<Reply>,
  findResult: (error: unknown) => Promise<Reply | undefined>,
  { isUncertain = isOutcomeUnknown, answerWithinMs }: Verification = {},
): Promise<Reply> {
  try {
    return await write;
  } catch (error) {
    if (!isUncertain(error)) throw error;
    let isOpen = false;
    const ask = () =>
      findResult(error).catch((failure) => {
        // It has got an answer, which doesn't tell.
        if (failure !== error) throw failure;
        isOpen = true;
      });
    const found = await askUntilAnswered(ask, answerWithinMs).catch((failure) => {
      throw isCancel(failure) || failure instanceof DoneOtherwiseError ? failure : error;
    });
    if (found !== undefined) return found;
    if (!isOpen) notApplied.add(error as object);
    throw error;
  }
}

/** For `isUncertain`: another device may have done the same before. */
export const isUnknownOrGone = (error: unknown) =>
  isOutcomeUnknown(error) || clientErrorStatus(error) === 404;

/** `verifyWrite` for a deletion, which has also succeeded if another device has deleted the record before. */
export const verifyDeletion = (deletion: Promise<unknown>, isGone: () => Promise<boolean>) =>
  verifyWrite(deletion, async () => (await isGone()) || undefined, {
    isUncertain: isUnknownOrGone,
  });

const RECHECK_DELAY_MS = 2000;

/**
 * Loads what a write should have changed, and once more after two seconds unless it is done: the service may
 * still be working on a request that a gateway has answered with a timeout.
 */
export async function recheckAfterDelay<Found>(
  load: () => Promise<Found>,
  isDone: (found: Found) => unknown,
): Promise<Found> {
  const session = captureAccountSession();
  const found = await askUntilAnswered(load);
  if (isDone(found)) return found;
  await pause(RECHECK_DELAY_MS);
  assertAccountSession(session);
  return askUntilAnswered(load);
}

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

/** The service itself replies with JSON only, so a text comes from a proxy or a sign-in page of the network. */
export function isWebPage({ data }: Pick<AxiosResponse, 'data'>): boolean {
  return typeof data === 'string' && data.trim() !== '';
}
