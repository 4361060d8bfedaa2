import type { Page } from '@playwright/test';
import { screenBench } from './benches';

const name = (what: string) => `statistics of 90 days: ${what}`;

screenBench(name('from its tab to the chart'), async (page) => {
  await page.goto('/');
  await page.getByRole('tab', { name: 'Ещё' }).click();
  const tab = page.getByRole('tab', { name: 'Статистика' });
  await tab.waitFor();
  await page.waitForTimeout(1000);
  const start = Date.now();
  await tab.click();
  await page.getByRole('radio', { name: '90 дней' }).click();
  await page.getByRole('slider', { name: /Полный охват/ }).waitFor();
  return Date.now() - start;
});

screenBench(name('another day is pressed'), async (page) => {
  const chart = page.getByRole('slider', { name: /Полный охват/ });
  await openOnce(page);
  const { x = 0, y = 0 } = (await chart.boundingBox()) ?? {};
  const start = Date.now();
  await page.mouse.click(x + 60 + Math.random() * 180, y + 100);
  await page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn))));
  return Date.now() - start;
});

async function openOnce(page: Page) {
  if (page.url() !== 'about:blank') return;
  await page.goto('/');
  await page.getByRole('tab', { name: 'Ещё' }).click();
  await page.getByRole('tab', { name: 'Статистика' }).click();
  await page.getByRole('radio', { name: '90 дней' }).click();
  await page.getByRole('slider', { name: /Полный охват/ }).waitFor();
}
