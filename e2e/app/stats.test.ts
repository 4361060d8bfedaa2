/*
 * Exercises the statistics page: the chart, its parts, the list of published posts, the export and
 * the cards of stories. Expected figures are asked of the service itself or built from the data
 * given to the account. Much of it is about timing: `account.fault` refuses or holds a reply, the
 * test moves elsewhere meanwhile, and `account.letGo` releases it to show that a late answer
 * changes only what it should. `openStats` and `openPart` are the common way in.
 */
import type { Locator, Page } from '@playwright/test';
import { KITCHEN, TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { demoStories } from '../../service/demo/stories';
import { wallPost } from '../../service/vk/wallRecords';
import { expect, test } from '../fixtures';
import { answer, button, openTab, switchElsewhere } from '../user';

async function openStats(page: Page, tab?: string) {
  await openTab(page, 'Ещё');
  await page.getByRole('tab', { name: 'Статистика' }).tap();
  if (tab) await openPart(page, tab);
}
/**
 * The app's own tabs stand before those of a page, so the last match is the one on the page. The
 * exact name keeps longer names out.
 */
const openPart = (page: Page, tab: string) =>
  page.getByRole('tab', { name: tab, exact: true }).last().tap();

/**
 * Puts a no-break space before each group of three digits counted from the end: 12345 becomes «12
 * 345», and 999 stays as it is. The \B keeps a space from leading a number such as 123456.
 */
const grouped = (count: number) => String(count).replace(/\B(?=(\d{3})+$)/g, '\u00A0');

/**
 * Takes the place as a share of the width, so it does not depend on the size of the screen. A
 * chart without a box counts as 0 wide and would be pressed at its left edge.
 */
async function pressAt(chart: Locator, share: number) {
  const { width = 0 } = (await chart.boundingBox()) ?? {};
  await chart.tap({ position: { x: width * share, y: 100 } });
}

test('a day of the chart tells its figures, until another period is chosen', async ({
  page,
  account,
}) => {
  type Day = { period_from: string; reach: { reach: number }; activity: { likes: number } };
  const days = await account.request<Day[]>('GET', `/vk/stats/fresh/${TOWN}?days=7`);
  // The dates run from year to day, so comparing them as text puts the earliest first, the day
  // that the press near the left edge has to pick.
  const first = days.sort((a, b) => (a.period_from < b.period_from ? -1 : 1))[0] as Day;
  await openStats(page);
  const chart = page.getByRole('slider', { name: /Полный охват/ });
  await pressAt(chart, 0.15);
  const [, month, day] = first.period_from.split('-');
  // For a day of 2024-03-09 with a reach of 12345 the text has to begin «09.03, Полный охват 12
  // 345, ». The figures between reach and likes are left open.
  const told = new RegExp(
    `^${day}\\.${month}, Полный охват ${grouped(first.reach.reach)}, .* Лайки ${first.activity.likes}, `,
  );
  await expect(chart).toHaveAttribute('aria-valuetext', told);
  const drawn = page.getByText('Просмотры с моб.');
  await expect(drawn).toBeVisible();

  await button(page, '30 дней').tap();
  await expect(drawn).toBeHidden();
  await expect(chart).toHaveAttribute('aria-valuetext', 'день не выбран');
  // Going back to the first period must not bring the old choice back either.
  await button(page, '7 дней').tap();
  await expect(chart).toHaveAttribute('aria-valuetext', 'день не выбран');
});

test.describe('before the settings are there', () => {
  // Each pair holds the part pressed while the settings are missing and the part expected once
  // they arrive. Without a press the page moves on to «Охват»; a part the user chose himself
  // stays.
  for (const [pressed, then] of [
    [undefined, 'Охват'],
    ['Записи', 'Записи'],
  ] as const) {
    test(`posts are shown, and after ${pressed ?? 'no'} press «${then}»`, async ({
      page,
      account,
    }) => {
      await account.fault({ path: '/settings', status: 403, times: 99 });
      await openStats(page);
      // A locator is looked up anew at each use, so this one follows the selection and serves both
      // before and after the settings arrive.
      const shown = page.getByRole('tab', { selected: true }).last();
      await expect(shown).toHaveText('Записи');
      if (pressed) await openPart(page, pressed);
      await account.clearFaults();
      // Imitates a return to the page, upon which the app asks for the settings again without a
      // reload.
      await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
      // This tab shows that the settings have arrived. Without the wait, the check for «Записи»
      // could pass on the state before them.
      await expect(page.getByRole('tab', { name: 'Посещаемость' })).toBeVisible();
      await expect(shown).toHaveText(then);
    });
  }
});

test('what could not be loaded is asked for again, and is not called empty', async ({
  page,
  account,
}) => {
  // `times` is the number of refusals, chosen so that the request after «Повторить» gets through.
  // `shown` is what the part says once loaded; for all but «Охват» that is a message of emptiness,
  // which must not stand in for a failure.
  const tabs = {
    Охват: { path: '/vk/stats/fresh/*', times: 2, shown: 'ОХВАТ АУДИТОРИИ' },
    Записи: { path: '/stats/posts/list', times: 1, shown: 'Нет записей' },
    Время: { path: '/stats/best-time', times: 1, shown: 'Недостаточно данных' },
    Истории: { path: '/vk/stories', times: 1, shown: 'Нет историй' },
  };
  const detail = 'Статистика ещё считается';
  await account.fault(
    ...Object.values(tabs).map(({ path, times }) => ({
      path,
      times,
      status: 403,
      body: { detail },
    })),
  );
  await openStats(page);
  for (const [tab, { shown }] of Object.entries(tabs)) {
    await openPart(page, tab);
    await expect(page.getByRole('alert').filter({ visible: true })).toHaveText(detail);
    await expect(page.getByText(shown)).toBeHidden();
    await button(page, 'Повторить').tap();
    await expect(page.getByText(shown)).toBeVisible();
  }
});

test('a published post of blanks is called one without a text', async ({ page, account }) => {
  // Blanks and a line break are not an empty string, so a plain test for emptiness would let this
  // text through.
  const items = [{ garage_item_id: '1', post_text: ' \n ' }];
  await account.fault({ path: '/stats/posts/list', status: 200, body: { items, total: 1 } });
  await openStats(page, 'Записи');
  await expect(page.getByText('(нет текста)')).toBeVisible();
});

test.describe('sixty published posts', () => {
  // Ids and reach both fall with the index: «Новость 1» has 9000 and «Новость 60» has 8941. Sorted
  // by reach from the top, the posts come in the order of their numbers.
  const posts = Array.from({ length: 60 }, (_, index) =>
    wallPost({
      id: 900 - index,
      owner_id: -TOWN,
      text: `Новость ${index + 1}`,
      reach: { reach_total: 9000 - index },
    }),
  );
  // A garage record is tied to its post by owner and id. The owner is negative, as VK writes
  // communities.
  const garage = posts.map(({ id, text }) => ({
    post_text: text,
    status: 'sent',
    target_group: String(TOWN),
    vk_post_id: `-${TOWN}_${id}`,
  }));
  test.use({ data: { ...connectedAccount(), vk: { posts }, garage } });

  test('load on although a page brings only those that are there', async ({ page, account }) => {
    const path = '/stats/posts/list';
    const first = await account.request(
      'GET',
      `${path}?period=7d&sort_by=reach_total&sort_order=desc&limit=20&group_id=${TOWN}`,
    );
    // The app's first request passes, and the second gets the first page over again. Such a page
    // adds nothing to the list, yet loading has to go on to the end.
    await account.fault({ path, skip: 1, status: 200, body: first });
    await openStats(page, 'Записи');
    await expect(page.getByText('Новость 1', { exact: true })).toBeVisible();
    // A single request so far means that the repeated page is still to come and will be met while
    // scrolling.
    expect(await account.log('GET', path)).toHaveLength(1);
    // Scrolls until the last post shows, 20 turns at most, so that a list that stopped loading
    // ends in the failed check below and not in an endless loop.
    for (let turns = 0; turns < 20 && !(await page.getByText('Новость 60').isVisible()); turns++) {
      await page.mouse.move(180, 500);
      await page.mouse.wheel(0, 500);
      await page.waitForTimeout(100);
    }
    await expect(page.getByText('Новость 60')).toBeVisible();
  });

  test('go out as a table, but not to who has left', async ({ page, account }) => {
    const path = '/stats/export/csv';
    const files: string[] = [];
    page.on('download', (file) => files.push(file.suggestedFilename()));
    await openStats(page, 'Записи');
    await account.fault({ path, held: 'reply' });
    await button(page, 'Выгрузить таблицу').tap();
    // The request must have reached the service before the tab is left; otherwise nothing would be
    // under way to come back late.
    await expect.poll(() => account.log('GET', path)).toHaveLength(1);
    await page.getByRole('tab', { name: 'Парсеры' }).tap();
    await account.letGo();
    await page.getByRole('tab', { name: 'Статистика' }).tap();

    const detail = 'За этот период её ещё нет';
    await account.fault({ path, status: 400, body: { detail } });
    await button(page, 'Выгрузить таблицу').tap();
    await expect(page.getByText(`Не удалось выгрузить статистику. ${detail}`)).toBeVisible();
    // Neither the export released after leaving nor the refused one may have produced a file. The
    // last press then has to give exactly one.
    expect(files).toEqual([]);
    await button(page, 'Выгрузить таблицу').tap();
    await expect.poll(() => files).toEqual([expect.stringMatching(/^stats_[\d-]+\.csv$/)]);
  });
});

test.describe('stories', () => {
  // All stories are given to one community, which leaves the other with none for the test that
  // switches between them.
  const stories = demoStories().map((story) => ({ ...story, group_id: String(TOWN) }));
  test.use({ data: { ...connectedAccount(), stories } });

  test('a deletion that ends late closes the card of its own story only', async ({
    page,
    account,
  }) => {
    await openStats(page, 'Истории');
    await button(page, /^Закат сегодня/).tap();
    await expect(button(page, 'Кто посмотрел')).toBeVisible();
    // Holding the reply keeps the deletion unfinished while its card is closed and another is
    // opened.
    await account.fault({ method: 'DELETE', path: '/vk/stories/*', held: 'reply' });
    await button(page, 'Удалить историю').tap();
    await answer(page, 'Удалить');
    await page.keyboard.press('Escape');
    await expect(button(page, 'Кто посмотрел')).toHaveCount(0);
    await button(page, /^Борщ за час/).tap();
    await expect(button(page, 'Кто посмотрел')).toBeVisible();
    await account.letGo();
    // The message proves that the deletion has ended; only then does it mean something that the
    // second card is still open.
    await expect(page.getByText('История удалена')).toBeVisible();
    await expect(button(page, 'Кто посмотрел')).toBeVisible();
    await expect(page.getByRole('heading', { name: 'Борщ за час' })).toBeVisible();
  });

  test('a deletion closes the viewers too, and the next card opens without them', async ({
    page,
    account,
  }) => {
    await openStats(page, 'Истории');
    await button(page, /^Закат сегодня/).tap();
    await account.fault({ method: 'DELETE', path: '/vk/stories/*', held: 'reply' });
    await button(page, 'Удалить историю').tap();
    await answer(page, 'Удалить');
    // The viewers are opened while the deletion is still waiting, so its end has two layers to
    // close.
    await button(page, 'Кто посмотрел').tap();
    const viewers = page.getByRole('heading', { name: 'Кто посмотрел' });
    await expect(viewers).toBeVisible();
    await account.letGo();
    await expect(viewers).toHaveCount(0);
    await button(page, /^Борщ за час/).tap();
    await expect(button(page, 'Кто посмотрел')).toBeVisible();
    // A count of zero would pass at once. The pause gives viewers left open by the former card
    // time to appear.
    await page.waitForTimeout(500);
    await expect(viewers).toHaveCount(0);
  });

  test('the card and its viewers close for good when another community is chosen', async ({
    page,
    account,
  }) => {
    await openStats(page, 'Истории');
    await button(page, /^Закат сегодня/).tap();
    await button(page, 'Кто посмотрел').tap();
    await expect(page.getByText('Марина Ковалёва')).toBeVisible();
    await switchElsewhere(page, account, KITCHEN);
    await expect(page.getByText('Нет историй')).toBeVisible();
    await expect(page.getByText('Марина Ковалёва')).toHaveCount(0);
    await switchElsewhere(page, account, TOWN);
    await expect(button(page, /^Закат сегодня/)).toBeVisible();
    // Coming back to the first community could reopen the card with a delay, so the absence is
    // checked after a pause.
    await page.waitForTimeout(500);
    await expect(button(page, 'Кто посмотрел')).toHaveCount(0);
  });
});
