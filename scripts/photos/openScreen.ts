import type { Browser } from '@playwright/test';
import { signedIn } from '../../e2e/signedIn';
import { testAccount } from '../../service/testing/testAccount';
import { openDemoPage } from '../openDemoPage';
import { enlargeLetters } from './pageScripts';
import type { Screen } from './Screen';

export type Look = {
  colorScheme: 'light' | 'dark';
  width: number;
  height: number;
  letters: number;
};

/** Starts the app of the service at `address`, where the way to the screen begins. */
export async function openScreen(browser: Browser, address: string, screen: Screen, look: Look) {
  const { landscape, signedOut, data } = screen;
  const { width, height, colorScheme } = look;
  const page = await openDemoPage(browser, address, {
    colorScheme,
    deviceScaleFactor: 1.5,
    viewport: landscape ? { width: height, height: width } : { width, height },
    ...(signedOut && { storageState: undefined }),
    ...(data && signedIn(address, await testAccount(address, { data }))),
  });
  page.setDefaultTimeout(6000);
  // tsx wraps functions in a helper called `__name`, which the page doesn't have.
  await page.addInitScript('globalThis.__name = (wrapped) => wrapped');
  await page.addInitScript(enlargeLetters, look.letters);
  const phone = await page.context().newCDPSession(page);
  await phone.send('Emulation.setSafeAreaInsetsOverride', { insets: getBars(screen) });
  await page.goto('/', { waitUntil: 'networkidle' });
  return page;
}

/** The room that a phone's status bar and navigation bar take. */
export function getBars({ stage, landscape }: Screen) {
  if (stage) return { top: 0, bottom: 0 };
  // The notch is at one side, and the navigation buttons are at the other.
  return landscape ? { top: 24, bottom: 0, left: 40, right: 48 } : { top: 32, bottom: 24 };
}
