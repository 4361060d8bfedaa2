import { expect, type Locator, type Page } from '@playwright/test';

// What a user does on any screen.

/** Starts the app and goes to a tab. */
export async function openTab(page: Page, name: string) {
  await page.goto('/');
  await page.getByRole('tab', { name }).tap();
}

export const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true });

/** Answers the question that the app asks. */
export const answer = (page: Page, name: string) =>
  page.getByRole('alertdialog').getByRole('button', { name }).tap();

/** Waits until it has come to rest: a tap on what a sheet still brings along would miss it. */
export async function isStill(target: Locator) {
  let before: string | undefined;
  await expect
    .poll(
      async () => {
        const last = before;
        before = JSON.stringify(await target.boundingBox());
        return before === last;
      },
      { intervals: [200] },
    )
    .toBe(true);
}

/** Waits until the device holds what was typed, so that the app may end. */
export const isKept = (page: Page, text: string) =>
  expect
    .poll(() =>
      page.evaluate(
        (typed) =>
          Object.values(localStorage).some((each) => each.replaceAll('\\', '').includes(typed)),
        `"${text}"`,
      ),
    )
    .toBe(true);
