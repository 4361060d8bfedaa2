import type { Page } from '@playwright/test';
import { demoData } from '../service/demo/demoAccount';
import { screenBench } from './benches';

async function start(page: Page) {
  // A phone's start finds no earlier one that is still drawing its other tabs.
  await page.goto('about:blank');
  await page.goto('/');
  return page.evaluate(async () => {
    while (!document.querySelector('[role=tab]')) await new Promise(requestAnimationFrame);
    // The next frame is drawn and the thread free: a touch would be answered now.
    await new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn)));
    return performance.now();
  });
}

screenBench('start to a usable tab strip', start, { besideEmptyApp: true });

/** Restarts with a persisted cache, which is written when the app goes to the background and read before the first render. */
async function startAfterLeaving(page: Page) {
  await page.waitForLoadState('networkidle');
  await page.evaluate(() => {
    Object.defineProperty(document, 'visibilityState', { value: 'hidden' });
    document.dispatchEvent(new Event('visibilitychange'));
  });
  await page.waitForTimeout(200);
  return start(page);
}

const notes = Array.from({ length: 50 }, () => ({ text: 'Заметка '.repeat(7500) }));
screenBench('the same, left and started again', startAfterLeaving, { data: demoData() });
screenBench('the same with 50 notes of 60,000 letters', startAfterLeaving, {
  data: { ...demoData(), notes },
});
