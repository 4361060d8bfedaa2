import { type AxiosResponse, isAxiosError, isCancel } from 'axios';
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

/**
 * True when the failed write may have taken effect all the same: check before a retry, and tell the user that
 * it is uncertain until then. False for a cancelled request, whose outcome nobody waits for any more.
 */
export function isOutcomeUnknown(error: unknown): boolean {
  return isUnanswered(error) && !isOfRead(error) && !notApplied.has(error as object);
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

/**
 * Waits for a write, and verifies it when its outcome is unknown: `findResult` then returns what the reply
 * would have been, or undefined when the write has not taken effect, and throws when it can't tell.
 */
export async function verifyWrite<Reply>(
  write: Promise<Reply>,
  findResult: (error: unknown) => Promise<Reply | undefined>,
  isUncertain: (error: unknown) => unknown = isOutcomeUnknown,
): Promise<Reply> {
  try {
    return await write;
  } catch (error) {
    if (!isUncertain(error)) throw error;
    const found = await findResult(error).catch((failure) => {
      throw isCancel(failure) ? failure : error;
    });
    if (found !== undefined) return found;
    notApplied.add(error as object);
    throw error;
  }
}

/** `verifyWrite` for a deletion, which has also succeeded if another device has deleted the record before. */
export const verifyDeletion = (deletion: Promise<unknown>, isGone: () => Promise<boolean>) =>
  verifyWrite(
    deletion,
    async () => (await isGone()) || undefined,
    (error) => isOutcomeUnknown(error) || clientErrorStatus(error) === 404,
  );

const RECHECK_DELAY_MS = 2000;

/**
 * Loads what a write should have changed, and once more after two seconds unless it is done: the service may
 * still be working on a request that a gateway has answered with a timeout.
 */
export async function recheckAfterDelay<Found>(
  load: () => Promise<Found>,
  isDone: (found: Found) => unknown,
): Promise<Found> {
  const found = await load();
  if (isDone(found)) return found;
  await new Promise((resolve) => setTimeout(resolve, RECHECK_DELAY_MS));
  return load();
}

/** The service itself replies with JSON only, so a text comes from a proxy or a sign-in page of the network. */
export function isWebPage({ data }: Pick<AxiosResponse, 'data'>): boolean {
  return typeof data === 'string' && data.trim() !== '';
}
