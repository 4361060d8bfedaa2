import { isAxiosError, isCancel } from 'axios';

/** A request that got no reply at all, time-outs included: nobody knows whether it took effect. */
export function isNetworkError(error: unknown): boolean {
  if (!error || typeof error !== 'object' || isCancel(error)) return false;
  const { response, request } = error as Record<string, unknown>;
  return !response && (isAxiosError(error) || Boolean(request));
}
