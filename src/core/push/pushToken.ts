import { logFailure } from '@/core/errors/localLog';
import { getPushToken } from '@/platform/notifications';

const TIMEOUT_MS = 20_000;

/** This phone's push token, or undefined. It needs a timeout: without network the platform may never answer. */
export function devicePushToken(): Promise<string | undefined> {
  return new Promise((resolve) => {
    const timer = setTimeout(() => resolve(undefined), TIMEOUT_MS);
    getPushToken()
      .catch((error: Error) => {
        logFailure('[Push] No token:', error);
        return undefined;
      })
      .then((token) => {
        clearTimeout(timer);
        resolve(token);
      });
  });
}
