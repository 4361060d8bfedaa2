import type { Page } from '@playwright/test';
import { button } from '../e2e/user';
import { buildWeb } from '../scripts/buildWeb';
import { openDemoPage } from '../scripts/openDemoPage';
import { launchBrowser } from '../scripts/phoneBrowser';
import { type Screen, take } from '../scripts/photos/Screen';
import { startService } from '../service/startService';

// What each screen does in a minute in which nobody touches it, and what stays in memory each time that it was opened
// and closed. Some 20 KB are the browser's own: compiled code and its record of requests.

const MINUTE_MS = 60_000;
const ROUNDS = 50;
const AT_ONCE = 4;

const back = (page: Page) => page.keyboard.press('Escape').then(() => page.waitForTimeout(400));
const open = (name: string | RegExp) => async (page: Page) => {
  await button(page, name).filter({ visible: true }).first().click();
  await page.waitForTimeout(400);
};
const inbox = ['Стена', 'Действия со стеной', 'Сообщения сообществу'];

/** The way to each screen, what opens it there, and what closes it. */
const screens: Record<
  string,
  [way: Screen['steps'], opens: Screen['steps'][number], closes?: string]
> = {
  Le: [['Гараж', 'Лента', 'Стена', 'Ещё'], 'Le', 'Ещё'],
  garage: [[], 'Гараж', 'Le'],
  feed: [[], 'Лента', 'Le'],
  wall: [[], 'Стена', 'Le'],
  settings: [[], 'Ещё', 'Le'],
  composer: [['Гараж'], 'Создать запись'],
  chat: [inbox, open(/^Дмитрий Волков/), 'Назад'],
  comments: [['Стена'], open(/^Комментарии: \d/)],
  statistics: [['Ещё'], 'Статистика'],
  'bottom sheet': [['Стена'], 'Действия со стеной'],
};

const service = await startService({ webRoot: await buildWeb() });
const browser = await launchBrowser();

async function measure(name: string, [way, opens, closes]: (typeof screens)[string]) {
  const page = await openDemoPage(browser, service.url);
  await page.goto('/');
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Performance.enable');
  const read = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics');
    return (metric: string) => metrics.find((each) => each.name === metric)?.value ?? 0;
  };
  const openAndClose = async (times: number) => {
    for (let round = 0; round < times; round++) {
      await take(page, opens);
      await take(page, closes ?? back);
    }
    await devtools.send('HeapProfiler.collectGarbage');
    return read();
  };

  for (const step of way) await take(page, step);
  // The first ones load modules and lists.
  const few = await openAndClose(15);
  const many = await openAndClose(ROUNDS);
  const left = (metric: string) => (many(metric) - few(metric)) / ROUNDS;

  await take(page, opens);
  await page.waitForTimeout(10_000);
  let requests = 0;
  page.on('request', () => requests++);
  const start = await read();
  await page.waitForTimeout(MINUTE_MS);
  const end = await read();
  const spent = (metric: string) => end(metric) - start(metric);
  console.log(
    `${name.padEnd(14)} a minute: ${(spent('TaskDuration') * 1000).toFixed(0).padStart(5)} ms, ${spent('RecalcStyleCount')} changes of the picture, ${requests} requests;`,
    `each opening leaves ${left('Nodes').toFixed(1)} nodes, ${left('JSEventListeners').toFixed(1)} listeners, ${(left('JSHeapUsedSize') / 1024).toFixed(0)} KB`,
  );
  await page.context().close();
}

const queue = Object.entries(screens);
const work = async () => {
  for (let next = queue.shift(); next; next = queue.shift()) await measure(...next);
};
await Promise.all(Array.from({ length: AT_ONCE }, work));
await browser.close();
await service.close();
