import type { BrowserContextOptions } from '@playwright/test';

type Tokens = { accessToken: string; refreshToken: string; addressKey?: string };

/** The browser's storage as the app leaves it after that account has signed in, or before. */
export function signedIn(address: string, account: Tokens, isIn = true): BrowserContextOptions {
  const signIn = {
    accessToken: account.accessToken,
    refreshToken: account.refreshToken,
    cacheSessionId: crypto.randomUUID(),
  };
  const localStorage = [{ name: 'secure:auth_session_v2', value: JSON.stringify(signIn) }];
  // Tells the service to which account a request without a sign-in belongs, for faults and the log.
  const cookie = {
    name: 'account',
    value: account.addressKey ?? '',
    domain: new URL(address).hostname,
    path: '/',
    expires: -1,
    httpOnly: true,
    secure: false,
    sameSite: 'Lax' as const,
  };
  return {
    storageState: {
      cookies: account.addressKey ? [cookie] : [],
      origins: isIn ? [{ origin: address, localStorage }] : [],
    },
  };
}
