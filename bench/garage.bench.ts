import type { Page } from '@playwright/test';
import { personalGarageEnv } from '@/garage/data/scope/garageEnv';
import { buildGarageList } from '@/garage/tab/list/buildGarageList';
import { filterGarage } from '@/garage/tab/list/filterGarage';
import { garageSections } from '@/garage/tab/list/garageSections';
import type { GarageItem } from '@/records/posts/garage';
import { LightColors } from '@/ui/colors/palettes';
import { connectedAccount } from '../service/demo/connectedAccount';
import { bench, screenBench } from './benches';
import { garagePosts } from './garagePosts';
import { heapSize } from './heapSize';
import { scrollAndWatch } from './scrollAndWatch';

const env = personalGarageEnv(undefined, null, []);
const nothing: ReadonlySet<never> = new Set();

for (const count of [50, 500, 5000]) {
  const items = garagePosts(count) as unknown as GarageItem[];
  const posts = { items, suggested: [], postponed: [] };
  const view = (searchQuery: string) => ({
    env,
    groupId: null,
    activeGroupId: null,
    searchQuery,
    onlyAd: false,
    isFilterActive: false,
    filteredSuggested: [],
    collapsedSections: nothing,
    expandedSeries: nothing,
    colors: LightColors,
    hasNextPage: false,
    isFetchingNextPage: false,
    loadedAt: 0,
  });
  const find = (searchQuery: string) => {
    const state = view(searchQuery);
    return buildGarageList({ ...garageSections(filterGarage(posts, state), state), ...state });
  };
  const all = view('');
  const sections = garageSections(posts, all);

  bench(`garage of ${count}: the whole model`, () => find(''));
  bench(`garage of ${count}: fold a section`, () => buildGarageList({ ...sections, ...all }));
  bench(`garage of ${count}: a letter in the search`, () => find('птиц'));
}

for (const count of [50, 500, 5000]) {
  const options = { data: { ...connectedAccount(), garage: garagePosts(count) } };
  const name = (what: string) => `garage of ${count}: ${what}`;

  screenBench(
    name('from the start to its first rows'),
    async (page) => {
      await page.goto('/');
      await page.getByRole('tab', { name: 'Гараж' }).click();
      await page.getByRole('heading', { name: 'Без таймера' }).waitFor();
      return page.evaluate(() => performance.now());
    },
    options,
  );

  screenBench(
    name('open and close a section'),
    async (page) => {
      await openWhole(page, count);
      return page.evaluate(async () => {
        const start = performance.now();
        document.querySelector<HTMLElement>('[role=heading][aria-label^="Без таймера"]')?.click();
        await new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn)));
        return performance.now() - start;
      });
    },
    options,
  );

  screenBench(
    name('a letter in the search'),
    async (page) => {
      await openWhole(page, count);
      const field = page.getByPlaceholder('Поиск по тексту...');
      if (!(await field.isVisible())) {
        await page.getByRole('button', { name: 'Поиск', exact: true }).click();
      }
      return field.evaluate(async (element: HTMLInputElement) => {
        const start = performance.now();
        element.focus();
        document.execCommand('insertText', false, 'п');
        await new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn)));
        return performance.now() - start;
      });
    },
    options,
  );

  screenBench(
    name('blank screen in a fast scroll'),
    async (page) => {
      await openWhole(page, count);
      const header = page.getByRole('heading', { name: 'Без таймера' });
      if ((await header.getAttribute('aria-expanded')) === 'false') await header.click();
      return page.evaluate(scrollAndWatch);
    },
    { ...options, unit: '%' },
  );

  screenBench(
    name('memory'),
    async (page) => {
      await openWhole(page, count);
      return heapSize(page);
    },
    { ...options, unit: 'MB' },
  );
}

/** Opens the garage and loads all its posts; only once for each page. */
async function openWhole(page: Page, count: number) {
  if (page.url() !== 'about:blank') return;
  await page.goto('/');
  await page.getByRole('tab', { name: 'Гараж' }).click();
  const whole = page.getByRole('heading', { name: `Без таймера, ${count / 2}` });
  await whole.waitFor({ timeout: 300_000 });
  await page.waitForTimeout(1000);
}
