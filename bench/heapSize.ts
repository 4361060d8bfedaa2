import type { Page } from '@playwright/test';

/** Megabytes that the page holds once nothing unused is left. */
export async function heapSize(page: Page) {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('HeapProfiler.collectGarbage');
  const { usedSize } = await devtools.send('Runtime.getHeapUsage');
  return usedSize / 2 ** 20;
}
