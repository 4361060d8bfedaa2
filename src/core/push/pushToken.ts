import { getPushToken } from '@/platform/notifications';

const LONGEST_WAIT = 20_000;

/** This phone's push token, or none. The platform asks the network for it and may never hear back. */
export function devicePushToken(): Promise<string | undefined> {
  return new Promise((resolve) => {
    const timer = setTimeout(() => resolve(undefined), LONGEST_WAIT);
    getPushToken()
      .catch((error: Error) => {
        console.warn('[Push] No token:', error.message);
        return undefined;
      })
      .then((token) => {
        clearTimeout(timer);
        resolve(token);
      });
  });
}
