import type { Page } from '@playwright/test';

/** The page's memory in megabytes, after a garbage collection. */
export async function heapSize(page: Page) {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('HeapProfiler.collectGarbage');
  const { usedSize } = await devtools.send('Runtime.getHeapUsage');
  return usedSize / 2 ** 20;
}
