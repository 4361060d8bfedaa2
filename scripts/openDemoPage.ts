import type { Browser, BrowserContextOptions } from '@playwright/test';
import { signedIn } from '../e2e/signedIn';
import { demoSignIn } from '../service/demo/demoAccount';
import { phone } from './phoneBrowser';

export async function signInToDemo(address: string) {
  const reply = await fetch(`${address}/api/v1/auth/login`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(demoSignIn),
  });
  const { access_token: accessToken, refresh_token: refreshToken } = await reply.json();
  return { accessToken, refreshToken };
}

/** Opens the app in a new page, signed in to the demo account of the service at `address`. */
export async function openDemoPage(
  browser: Browser,
  address: string,
  options?: BrowserContextOptions,
) {
  return browser.newPage({
    ...phone,
    baseURL: address,
    ...signedIn(address, await signInToDemo(address)),
    ...options,
  });
}
