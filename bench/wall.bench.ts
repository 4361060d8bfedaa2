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

// VK answers three calls a second. A wall of 3,000 posts, one of ten in the last month.
const many = Array.from({ length: 3000 }, (_, index) =>
  wallPost({
    id: 3000 - index,
    owner_id: -TOWN,
    date: unixTime(index * 140),
    text: index === 150 ? 'Каток открыт' : `Новость ${index + 1}`,
    likes: { count: (index * 7919) % 500, user_likes: 0, can_like: 1 },
  }),
);
const atVkPace = { data: { ...connectedAccount(), vk: { posts: many } } };

screenBench(
  'at VK’s pace: 300 posts of a month by likes',
  async (page) => {
    await openAtVkPace(page);
    await openSorts(page);
    await page.getByRole('radio', { name: 'Лайки' }).click();
    const start = Date.now();
    await page.getByRole('radio', { name: '31 день' }).click();
    const loading = page.getByText('Загрузка постов за период...');
    await loading.waitFor();
    await loading.waitFor({ state: 'hidden', timeout: 60_000 });
    return Date.now() - start;
  },
  atVkPace,
);

screenBench(
  'at VK’s pace: a search through 200 posts',
  async (page) => {
    await openAtVkPace(page);
    await page.getByRole('button', { name: 'Действия со стеной' }).click();
    await page.getByRole('button', { name: 'Поиск по стене' }).click();
    const start = Date.now();
    await page.getByRole('textbox', { name: 'Поиск по стене' }).fill('каток');
    await page.getByText('Просмотрено постов: 200').waitFor({ timeout: 60_000 });
    return Date.now() - start;
  },
  atVkPace,
);

async function openAtVkPace(page: Page) {
  const answered: number[] = [];
  await page.unrouteAll({ behavior: 'ignoreErrors' });
  await page.route('**/vk/proxy', async (route) => {
    const isTooMany = (answered.at(-3) ?? 0) > Date.now() - 1000;
    if (!isTooMany) answered.push(Date.now());
    // The way to VK and back.
    await new Promise((resolve) => setTimeout(resolve, 120));
    const error = { error_code: 6, error_msg: 'Too many requests per second' };
    return isTooMany ? route.fulfill({ json: { error } }) : route.continue();
  });
  await page.goto('/');
  await page.getByRole('tab', { name: 'Стена' }).click();
  await page.getByText('Новость 1', { exact: true }).waitFor();
  await page.waitForTimeout(3000);
}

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
  await page.getByRole('radio', { name: '31 день' }).click();
  await page.keyboard.press('Escape');
  const loading = page.getByText('Загрузка постов за период...');
  await loading.waitFor();
  await loading.waitFor({ state: 'hidden', timeout: 300_000 });
  await page.waitForTimeout(1000);
}
