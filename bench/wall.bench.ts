import type { Page } from '@playwright/test';
import { TOWN } from '../service/demo/communities';
import { connectedAccount } from '../service/demo/connectedAccount';
import { unixTime, vkPhoto } from '../service/vk/vkRecords';
import { wallPost } from '../service/vk/wallRecords';
import { screenBench } from './benches';
import { heapSize } from './heapSize';
import { scrollAndWatch } from './scrollAndWatch';

const COUNT = 2000;

const sentence =
  'Перелётные птицы вернулись на косу: собрали лучшие места, откуда их видно, и расписание автобусов. ';

/** More posts than any community has in a month: the wall loads a whole month at once. */
const posts = Array.from({ length: COUNT }, (_, index) =>
  wallPost({
    id: COUNT - index,
    owner_id: -TOWN,
    date: unixTime(index * 20),
    text: `Запись ${index + 1}. ${sentence.repeat(index % 6)}`,
    attachments: Array.from({ length: index % 4 }, (_, photo) =>
      vkPhoto(-TOWN, 'sea', 1 + ((index + photo) % 9)),
    ),
    likes: { count: (index * 7919) % 500, user_likes: 0, can_like: 1 },
    views: { count: (index * 104_729) % 9000 },
  }),
);

const options = { data: { ...connectedAccount(), vk: { posts } } };
const name = (what: string) => `wall of ${COUNT}: ${what}`;

screenBench(
  name('from its tab to its first rows'),
  async (page) => {
    await page.goto('/');
    const tab = page.getByRole('tab', { name: 'Стена' });
    await tab.waitFor();
    await page.waitForTimeout(1000);
    const start = Date.now();
    await tab.click();
    await page.getByText('Запись 1.').waitFor();
    return Date.now() - start;
  },
  options,
);

screenBench(
  name('another order'),
  async (page) => {
    await openWhole(page);
    if (!(await page.getByRole('radio', { name: 'Лайки' }).isVisible())) await openSorts(page);
    return page.evaluate(async () => {
      const next = document.querySelector('[aria-label="Лайки"][aria-checked=true]');
      const start = performance.now();
      document
        .querySelector<HTMLElement>(`[role=radio][aria-label="${next ? 'Репосты' : 'Лайки'}"]`)
        ?.click();
      await new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn)));
      return performance.now() - start;
    });
  },
  options,
);

screenBench(
  name('blank screen in a fast scroll'),
  async (page) => {
    await openWhole(page);
    return page.evaluate(scrollAndWatch);
  },
  { ...options, unit: '%' },
);

screenBench(
  name('memory after each second of scrolling'),
  async (page) => {
    await openWhole(page);
    await page.evaluate(scrollAndWatch);
    return heapSize(page);
  },
  { ...options, unit: 'MB' },
);

async function openSorts(page: Page) {
  await page.getByRole('button', { name: 'Действия со стеной' }).click();
  await page.getByRole('button', { name: 'Сортировка' }).click();
}

/** Opens the wall and loads all its posts; only once for each page. */
async function openWhole(page: Page) {
  if (page.url() !== 'about:blank') return;
  await page.goto('/');
  await page.getByRole('tab', { name: 'Стена' }).click();
  await openSorts(page);
  await page.getByRole('radio', { name: 'Лайки' }).click();
  await page.getByRole('button', { name: '31 день' }).click();
  await page.keyboard.press('Escape');
  const loading = page.getByText('Загрузка записей за период...');
  await loading.waitFor();
  await loading.waitFor({ state: 'hidden', timeout: 300_000 });
  await page.waitForTimeout(1000);
}
