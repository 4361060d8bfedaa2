import type { Locator, Page } from '@playwright/test';

/** Types a letter into the field; returns the milliseconds until the next frame is drawn. */
export async function measureKeyPress(page: Page, field: Locator) {
  await field.focus();
  await page.waitForTimeout(300);
  await page.evaluate(() => {
    const state = globalThis as { pressTime?: Promise<number> };
    state.pressTime = new Promise((done) =>
      document.addEventListener(
        'keydown',
        ({ timeStamp }) =>
          requestAnimationFrame(() => setTimeout(() => done(performance.now() - timeStamp))),
        { once: true, capture: true },
      ),
    );
  });
  await page.keyboard.press('a');
  return page.evaluate(() => (globalThis as { pressTime?: Promise<number> }).pressTime ?? 0);
}
