import type { Browser, BrowserContextOptions } from '@playwright/test';
import { signedIn } from '../e2e/signedIn';
import { demoSignIn } from '../service/demo/demoAccount';
import { phone } from './phoneBrowser';

/** Opens the app in a new page, signed in to the demo account of the service at `address`. */
export async function openDemoPage(
  browser: Browser,
  address: string,
  options?: BrowserContextOptions,
) {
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
