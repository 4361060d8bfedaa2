import { test as base, expect, type Page } from '@playwright/test';

export { expect };

type Options = {
  /** Console errors that a test causes on purpose. */
  expectedErrors: RegExp[];
};

export const test = base.extend<Options>({
  expectedErrors: [[], { option: true }],

  page: async ({ page, expectedErrors }, use) => {
    const pageErrors: string[] = [];
    page.on('pageerror', (error) => pageErrors.push(error.stack ?? error.message));
    page.on('console', (message) => {
      if (message.type() === 'error') pageErrors.push(message.text());
    });
    await use(page);
    const unexpected = pageErrors.filter(
      (text) => !expectedErrors.some((known) => known.test(text)),
    );
    expect(unexpected, 'errors in the page').toEqual([]);
  },
});

/** Takes the screen in light and in dark to test-results/photos. */
export async function photo(page: Page, name: string) {
  for (const colorScheme of ['light', 'dark'] as const) {
    await page.emulateMedia({ colorScheme });
    await page.waitForTimeout(300);
    await page.screenshot({ path: `test-results/photos/${name}-${colorScheme}.png` });
  }
}
