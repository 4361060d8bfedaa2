import type { Browser, BrowserContextOptions } from '@playwright/test';
import { signedIn } from '../e2e/signedIn';
import { demoSignIn } from '../service/demo/demoAccount';
import { phone } from './phoneBrowser';

/** A page of the app at that service, signed in to the demo account. */
export async function demoPage(browser: Browser, address: string, options?: BrowserContextOptions) {
  const reply = await fetch(`${address}/api/v1/auth/login`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(demoSignIn),
  });
  const { access_token: accessToken, refresh_token: refreshToken } = await reply.json();
  return browser.newPage({
    ...phone,
    baseURL: address,
    ...signedIn(address, { accessToken, refreshToken }),
    ...options,
  });
}
