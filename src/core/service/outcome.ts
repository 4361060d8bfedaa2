import { type AxiosResponse, isAxiosError, isCancel } from 'axios';

/**
 * The status with which the service itself refused, so that nothing was done. None for every other
 * failure: no reply, a 5xx and a web page in its place all leave open whether the service has acted.
 */
export function refusalStatus(error: unknown): number | undefined {
  const response = isAxiosError(error) ? error.response : undefined;
  if (!response || response.status < 400 || response.status >= 500) return undefined;
  // Whoever stands before the service gave up waiting, or answers with a page of its own.
  return response.status === 408 || isWebPage(response) ? undefined : response.status;
}

/**
 * Nobody knows whether the write that failed so has taken effect: look before repeating it, and say
 * so until you know. False for a cancelled request, whose outcome nobody waits for any more.
 */
export function isOutcomeUnknown(error: unknown): boolean {
  return isAxiosError(error) && !isCancel(error) && refusalStatus(error) === undefined;
}

/** The service itself speaks JSON only. */
export function isWebPage({ data }: Pick<AxiosResponse, 'data'>): boolean {
  return typeof data === 'string' && data.trim() !== '';
}
