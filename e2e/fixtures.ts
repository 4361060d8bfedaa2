import { test as base, expect } from '@playwright/test';
import { connectedAccount } from '../service/demo/connectedAccount';
import {
  type TestAccount,
  type TestAccountOptions,
  testAccount,
} from '../service/testing/testAccount';
import { signedIn } from './signedIn';

export { expect };

type Options = {
  /** What the account starts with: VK and three communities, unless `test.use({ data: … })` says otherwise. */
  data: TestAccountOptions['data'];
  /** Whether the app opens signed in. */
  startSignedIn: boolean;
  /** Console errors that the test causes on purpose, besides refused requests. */
  expectedErrors: RegExp[];
};

type Fixtures = {
  /** An account of the test's own: its sign-in, faults and the log of its requests. */
  account: TestAccount;
};

// The browser itself reports every refused request; what the app makes of it is for the test to say.
const refusedRequest = /^Failed to load resource: /;
// After a reload the browser lets nothing vibrate before the first touch; a phone does.
const noVibration = /^Blocked call to navigator\.vibrate/;
// Only the browser reports the size of a row that has just gone; the list doesn't expect that.
const goneRow = /^Error: index out of bounds, not enough layouts/;

export const test = base.extend<Options & Fixtures>({
  data: [connectedAccount(), { option: true }],
  startSignedIn: [true, { option: true }],
  expectedErrors: [[], { option: true }],

  account: ({ baseURL, data }, use) => testAccount(baseURL ?? '', { data }).then(use),

  storageState: async ({ baseURL, account, startSignedIn }, use) =>
    use(signedIn(baseURL ?? '', account, startSignedIn).storageState),

  page: async ({ page, expectedErrors }, use) => {
    const errors: string[] = [];
    page.on('pageerror', (error) => errors.push(error.stack ?? error.message));
    page.on('console', (message) => {
      if (message.type() === 'error') errors.push(message.text());
    });
    await page.addInitScript(keepClippedStill);
    await use(page);
    const known = [refusedRequest, noVibration, goneRow, ...expectedErrors];
    const unexpected = errors.filter((text) => !known.some((pattern) => pattern.test(text)));
    expect(unexpected, 'errors in the page').toEqual([]);
  },
});

/**
 * The browser scrolls clipped containers to reach a button of a sheet that is still sliding up, which
 * can't happen on a phone. This undoes it.
 */
function keepClippedStill() {
  const putBack = ({ target }: Event) => {
    if (target instanceof Element && getComputedStyle(target).overflowY === 'hidden') {
      target.scrollTop = 0;
    }
  };
  document.addEventListener('scroll', putBack, true);
}
