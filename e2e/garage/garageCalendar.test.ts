/*
 * Drives the calendar view of the garage in a browser, checking which days and posts it shows as
 * months turn, filters change and time passes. Each group of tests seeds its own data, with dates
 * counted from today by `planned`, and then enters through `openCalendar`. Tests that depend on
 * the hour call `hideClock` and install the page's clock before opening the calendar, so that the
 * first view is already drawn for the chosen moment. Month turns are made with raw touch events
 * from `swipe`.
 */
import type { Page } from '@playwright/test';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { demoQueue } from '../../service/demo/garage';
import { expect, test } from '../fixtures';
import { inTown, onDay, openGarage } from '../garageTab';
import { leaveApp, returnToApp } from '../user';

/**
 * Day 0 is today, 1 is tomorrow, and negative numbers lie in the past. `more` is spread last, so
 * it can replace the defaults: passing `status: 'failed'` with -2 gives a post that failed two
 * days ago instead of a scheduled one.
 */
const planned = (post_text: string, days: number, hour: number, more = {}) => ({
  post_text,
  status: 'scheduled',
  scheduled_at: onDay(days, hour).toISOString(),
  ...more,
});

async function openCalendar(page: Page) {
  await openGarage(page);
  await page.getByRole('button', { name: 'Показать календарём' }).click();
}

const heading = (page: Page, name: string | RegExp) => page.getByRole('heading', { name });

/**
 * Touches are sent through the DevTools protocol, which Playwright offers for Chromium browsers.
 * The path is centred on x = 206: with dx = -300 the finger lands at 356, moves in six steps of 50
 * and lifts at 56; with dx = 300 it runs the other way.
 */
async function swipe(page: Page, dx: number) {
  const finger = await page.context().newCDPSession(page);
  // Calling this without an x gives an empty list of touch points, which the protocol requires for
  // `touchEnd`.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...x: number[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: x.map((x) => ({ x, y: 400 })) });
  const from = 206 - dx / 2;
  await touch('touchStart', from);
  for (let step = 1; step <= 6; step++) await touch('touchMove', from + (dx * step) / 6);
  await touch('touchEnd');
}

test.describe('a full calendar', () => {
  test.use({
    data: {
      ...inTown([
        { post_text: 'Кто знает, где чинят зонты?' },
        { post_text: 'Реклама без дня', is_ad: true },
        planned('Утренняя афиша выходных: концерты, выставки и ярмарка мёда', 1, 9),
        planned('Набор посуды «Очаг» со скидкой', 1, 12, { is_ad: true }),
        planned('Закат на набережной', 1, 21),
        planned('Каток открывается', 4, 10),
        planned('Субботник', 9, 10),
        planned('Не вышло', -2, 10, { status: 'failed', fail_reason: 'Капча' }),
        ...[16, 23, 30].map((days) => planned('Гуляем с собаками', days, 11)),
      ]),
      vkQueue: demoQueue(),
    },
  });

  test('leaves the swipe to the other tabs', async ({ page }) => {
    await openCalendar(page);
    // A locator is resolved anew at each use, so this one follows the selection from tab to tab.
    const shown = page.getByRole('tab', { selected: true });
    await page.getByRole('tab', { name: 'Лента' }).tap();
    await expect(shown).toHaveAccessibleName('Лента');
    await swipe(page, -300);
    await expect(shown).toHaveAccessibleName('Стена');
  });

  test('turns months without end, filters, and opens a post', async ({ page }) => {
    test.slow();
    await openCalendar(page);
    const months: string[] = [];
    const label = heading(page, /^[А-Я][а-я]+ \d{4}$/);
    // Four swipes forward and five back. Labels are read before each swipe, so with the start as
    // month 0 they run 0, 1, 2, 3, 4, 3, 2, 1, 0: five different names, the ninth equal to the
    // first. The last swipe ends one month before the start, and the single swipe after the checks
    // returns to it.
    for (const dx of [-300, -300, -300, -300, 300, 300, 300, 300, 300]) {
      months.push((await label.textContent()) ?? '');
      await swipe(page, dx);
      // Waiting for the label to change keeps the next round from reading the old month or swiping
      // during the turn.
      await expect(label).not.toHaveText(months.at(-1) ?? '');
    }
    expect(months[8]).toBe(months[0]);
    expect(new Set(months).size).toBe(5);
    await expect(page.getByRole('tab', { selected: true })).toHaveAccessibleName(/Гараж/);
    await swipe(page, -300);

    // The advertisement without a day isn't counted here, hence 1. Of the three posts planned for
    // tomorrow one is an advertisement, so the heading drops to one post, while the failed post
    // stays in view although it is no advertisement.
    await page.getByRole('button', { name: '1 Реклама' }).click();
    await expect(heading(page, 'Завтра — 1 пост')).toBeVisible();
    await expect(page.getByText('Не вышло')).toBeVisible();
    await page.getByRole('button', { name: '1 Реклама' }).click();
    await page.getByRole('button', { name: '2 Без таймера' }).click();
    await expect(page.getByText('Ожидают размещения')).toBeVisible();
    await page.getByRole('button', { name: '2 Без таймера' }).click();

    await page.getByRole('button', { name: 'Неделя' }).click();

    await page.getByText('Закат на набережной').click();
    await page.getByRole('button', { name: 'Удалить' }).click();
    await expect(page.getByText('Запись перемещена в корзину')).toBeVisible();
    // Another post of the same day must survive, which shows that the deletion took away one post
    // and not the day.
    await expect(page.getByText('Закат на набережной')).toBeHidden();
    await expect(page.getByText('Набор посуды')).toBeVisible();
  });
});

test.describe('a calendar with one advertisement', () => {
  test.use({
    data: inTown([
      planned('Каток открывается', 4, 10),
      planned('Посуда со скидкой', 1, 12, { is_ad: true }),
      planned('Не вышло', -2, 10, { status: 'failed', fail_reason: 'Капча' }),
    ]),
  });

  test('offers a way out of the filter once that is deleted', async ({ page }) => {
    await openCalendar(page);
    await page.getByRole('button', { name: '1 Реклама' }).click();
    await page.getByText('Посуда со скидкой').click();
    await page.getByRole('button', { name: 'Удалить' }).click();
    // The deleted post was the single one to pass the filter, so the filter now matches nothing
    // and has to offer its own removal.
    await page.getByText('Показать все').click();
    await expect(page.getByText('Каток открывается')).toBeVisible();
  });

  test('calls no day free whose posts the search or the ads filter hides', async ({ page }) => {
    await openCalendar(page);
    const rink = page.getByText('Каток открывается');
    const hint = page.getByText('Публикации скрыты фильтром');
    await expect(rink).toBeVisible();
    await page.getByRole('switch', { name: 'Только реклама' }).click();
    await expect(rink).toBeHidden();
    await expect(hint).toBeVisible();
    // The search is added to the ads filter. The rink matches the text but is no advertisement,
    // and the crockery is the reverse, so neither is shown until one tap on the way out lifts both
    // conditions.
    await page.getByRole('button', { name: 'Поиск', exact: true }).click();
    await page.getByLabel('Поиск по тексту').fill('каток');
    await expect(page.getByText('Посуда со скидкой')).toBeHidden();
    await expect(page.getByText('Только реклама')).toBeVisible();
    await page.getByText('Показать все').click();
    await expect(rink).toBeVisible();
    await expect(page.getByText('Посуда со скидкой')).toBeVisible();
    await expect(hint).toBeHidden();
  });
});

test.describe('a calendar of many posts', () => {
  test.use({
    data: inTown([
      ...Array.from({ length: 119 }, (_, index) => ({ post_text: `Запись ${index + 1}` })),
      planned('Ярмарка мёда', 1, 12),
    ]),
  });

  test('shows the days of those that no list has scrolled to', async ({ page, account }) => {
    // The first part of the list gets through and later requests are held. That keeps the count at
    // 50 of 120 (119 posts without a time and one planned) long enough to be seen. After the
    // release the calendar has to fetch the rest without any scrolling.
    await account.fault({ path: '/garage' }, { path: '/garage', held: 'request', times: 9 });
    await openCalendar(page);
    await expect(page.getByText('Загружено постов: 50 из 120')).toBeVisible();
    await account.letGo();
    await expect(heading(page, 'Завтра — 1 пост')).toBeVisible();
    await expect(page.getByText('Загружено постов')).toHaveCount(0);
  });
});

test.describe('an empty calendar', () => {
  test.use({ data: connectedAccount() });

  test('offers a new post, on the free day that was chosen', async ({ page, account }) => {
    await account.hideClock();
    const now = onDay(0, 10);
    await page.clock.install({ time: now });
    await openCalendar(page);
    await expect(page.getByText('Нет публикаций')).toBeVisible();
    await page.getByRole('button', { name: 'Неделя' }).click();
    // The label is built in the test process, whose time zone may differ from the page's, so the
    // zone is fixed here.
    const format = { day: 'numeric', month: 'long', timeZone: 'Europe/Moscow' } as const;
    const name = now.toLocaleDateString('ru', format);
    // An exact match is needed because a name such as «5 марта» is also part of «15 марта» and «25
    // марта».
    await page.getByRole('button', { name, exact: true }).click();
    await page.getByRole('button', { name: 'Новый пост' }).click();
    await expect(page.getByRole('button', { name: 'Дата: сегодня' })).toBeVisible();
  });
});

test.describe('a calendar left open for days', () => {
  test.use({ data: connectedAccount() });

  test('moves on with the day, but not from another month', async ({ page, account }) => {
    const year = new Date().getFullYear() + 1;
    // `setSystemTime` moves the clock without firing timers, so it is the return to the app that
    // has to notice the new day.
    const returnOn = async (day: string) => {
      await leaveApp(page);
      await page.clock.setSystemTime(new Date(`${year}-${day}T06:00:00Z`));
      await returnToApp(page);
    };
    await account.hideClock();
    await page.clock.install({ time: new Date(`${year - 1}-12-31T12:00:00Z`) });
    await openCalendar(page);
    await expect(heading(page, `Декабрь ${year - 1}`)).toBeVisible();
    await returnOn('01-01');
    await expect(heading(page, `Январь ${year}`)).toBeVisible();
    const first = page.getByRole('button', { name: '1 января', exact: true });
    await expect(first).toBeInViewport();

    // The calendar now shows a month other than the current one. When the date jumps to 1 March it
    // must stay on February, whereas in the step before it followed the date from December to
    // January because it was showing the current month.
    await swipe(page, -300);
    await expect(heading(page, `Февраль ${year}`)).toBeVisible();
    await returnOn('03-01');
    await expect(heading(page, `Февраль ${year}`)).toBeVisible();
    await expect(page.getByRole('button', { name: '14 февраля', exact: true })).toBeInViewport();
  });
});

// By the page's clock it is tomorrow: what is planned for today the service may have sent already.
test.describe('an evening', () => {
  test.use({
    data: inTown([
      planned('Вчерашнее', 0, 20, { status: 'deleted_from_vk' }),
      planned('Сегодняшнее', 1, 20),
    ]),
  });

  test('the day changes at midnight while the calendar is open', async ({ page, account }) => {
    await account.hideClock();
    await page.clock.install({ time: onDay(0, 23, 58) });
    await openCalendar(page);
    await expect(heading(page, 'Сегодня — 1 пост')).toBeVisible();
    await expect(heading(page, 'Завтра — 1 пост')).toBeVisible();

    // `runFor` fires the timers on the way from 23:58 to 00:01. Both days held one post, so
    // «Сегодня — 1 пост» reads the same before and after; the loss of tomorrow's heading is what
    // proves the change.
    await page.clock.runFor('03:00');
    await expect(heading(page, 'Завтра — 1 пост')).toBeHidden();
    await expect(heading(page, 'Сегодня — 1 пост')).toBeVisible();
    const add = page.getByRole('button', { name: /^Новый пост: / });
    await expect(add).toHaveCount(1);
    await add.click();
    await expect(heading(page, 'Креатив')).toBeVisible();
    // One minute after midnight noon is still ahead, so it can be proposed.
    await expect(page.getByRole('button', { name: 'Время: 12:00' })).toBeVisible();
  });

  test('a new post for today is never proposed for a time already past', async ({
    page,
    account,
  }) => {
    await account.hideClock();
    await page.clock.install({ time: onDay(1, 14, 20) });
    await openCalendar(page);
    await page.getByRole('button', { name: 'Новый пост: Сегодня' }).click();
    // At 14:20 any full hour from 15:00 to 22:00 is accepted, which leaves the exact choice to the
    // app.
    await expect(page.getByRole('button', { name: /^Время: (1[5-9]|2[0-2]):00$/ })).toBeVisible();
  });
});
