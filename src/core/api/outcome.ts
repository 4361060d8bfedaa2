import { type AxiosResponse, isAxiosError, isCancel } from 'axios';

/**
 * The status with which the service itself refused, so that nothing was done. None for every other
 * failure: no reply, a 5xx and a web page in its place all leave open whether the service has acted.
 */
export function clientErrorStatus(error: unknown): number | undefined {
  const response = isAxiosError(error) ? error.response : undefined;
  if (!response || response.status < 400 || response.status >= 500) return undefined;
  // Whoever stands before the service gave up waiting, or answers with a page of its own.
  return response.status === 408 || isWebPage(response) ? undefined : response.status;
}

/** Failures without a reply after which a look has shown that nothing was done. */
const undone = new WeakSet<object>();

/**
 * Nobody knows whether the write that failed so has taken effect: look before repeating it, and say
 * so until you know. False for a cancelled request, whose outcome nobody waits for any more.
 */
export function isOutcomeUnknown(error: unknown): boolean {
  if (!isAxiosError(error) || isCancel(error) || undone.has(error)) return false;
  return clientErrorStatus(error) === undefined;
}

/**
 * The reply of a write. When its failure leaves open whether it took effect, `look` finds out: it gives
 * what the reply would have been, or nothing when the write has not arrived, and fails when it can't tell.
 */
export async function verifyWrite<Reply>(
  write: Promise<Reply>,
  look: (error: unknown) => Promise<Reply | undefined>,
  isDoubtful: (error: unknown) => unknown = isOutcomeUnknown,
): Promise<Reply> {
  try {
    return await write;
  } catch (error) {
    if (!isDoubtful(error)) throw error;
    const found = await look(error).catch(() => Promise.reject(error));
    if (found !== undefined) return found;
    undone.add(error as object);
    throw error;
  }
}

const SECOND_LOOK_MS = 2000;

/** What stands there now, and after a pause once more: a write can still arrive by a gateway that gave up waiting. */
export async function recheckAfterDelay<Found>(
  look: () => Promise<Found>,
  isDone: (found: Found) => unknown,
): Promise<Found> {
  const found = await look();
  if (isDone(found)) return found;
  await new Promise((resolve) => setTimeout(resolve, SECOND_LOOK_MS));
  return look();
}

/** The service itself speaks JSON only. */
export function isWebPage({ data }: Pick<AxiosResponse, 'data'>): boolean {
  return typeof data === 'string' && data.trim() !== '';
}
