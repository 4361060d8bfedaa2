import type { BrowserContextOptions } from '@playwright/test';

type Tokens = { accessToken: string; refreshToken: string };

/** The browser's storage as the app leaves it after that account has signed in. */
export function signedIn(address: string, account: Tokens): BrowserContextOptions {
  const signIn = {
    accessToken: account.accessToken,
    refreshToken: account.refreshToken,
    cacheSessionId: crypto.randomUUID(),
  };
  const localStorage = [{ name: 'secure:auth_session_v2', value: JSON.stringify(signIn) }];
  return { storageState: { cookies: [], origins: [{ origin: address, localStorage }] } };
}
