/*
 * Goes through the life of a parser and of what it finds: making, editing, running and deleting
 * it, and taking a find from the feed to the garage. Most of the tests disturb a step with
 * account.fault, which loses, delays, holds or fails chosen requests, or change a record behind
 * the app's back. They then compare what the user was told with what the service holds. The order
 * of the steps is often the test itself: a request is held, something changes meanwhile, and then
 * the request is let go.
 */
import type { Page } from '@playwright/test';
import type { Parser } from '@/records/parsers';
import type { Settings } from '@/records/settings/settings';
import { SHELTER, TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import type { TestAccount } from '../../service/testing/testAccount';
import { expect, test } from '../fixtures';
import { answer, button as anyButton, isKept, openTab } from '../user';

/**
 * Takes the last match, because a name may occur more than once in the page and Playwright refuses
 * to click when several match. Tests that need the first one use anyButton.
 */
const button = (page: Page, name: string) => anyButton(page, name).last();
const parsers = (account: TestAccount) => account.request<Parser[]>('GET', '/parsers');

/**
 * Also called in the middle of a test, where it stands for opening the app again.
 */
async function openParsers(page: Page) {
  await openTab(page, 'Ещё');
  await page.getByRole('tab', { name: 'Парсеры' }).click();
}

test.describe('with a search of its own', () => {
  test.use({
    data: {
      ...connectedAccount(),
      parsers: [{ name: 'Закаты', parser_type: 'vk_search', keyword: 'закат' }],
    },
  });

  test('the first find of a VK search goes to the garage once, though its reply was lost', async ({
    page,
    account,
  }) => {
    await openTab(page, 'Лента');
    await expect(page.getByText('Закат сегодня')).toBeVisible();
    const search = page.getByLabel('Поиск по VK');
    // The wheel acts on what is under the mouse, so the mouse goes over the feed first. After 900
    // down and 100 up the feed is still far from its top, yet the search field must be back.
    await page.mouse.move(180, 500);
    await page.mouse.wheel(0, 900);
    await expect(search).not.toBeInViewport();
    await page.mouse.wheel(0, -100);
    await expect(search).toBeInViewport();
    // The words have letters that Russian lacks and an apostrophe, and all must come through to
    // the heading.
    await search.fill(' борщ һәм п’ять ');
    await button(page, 'Найти').click();
    await expect(page.getByText('Поиск: борщ һәм п’ять')).toBeVisible();
    await expect(page.getByText(/^Борщ, который/)).toBeVisible();

    // The first press adds the post, but the app never gets the reply, and its look into the
    // garage fails too. So it can only report that there is no connection. The second press must
    // find out that the post is already there.
    await account.fault(
      { method: 'POST', path: '/parsers/*/to-garage', lost: 'reply' },
      { method: 'GET', path: '/garage', lost: 'request' },
    );
    // A locator is looked up anew at each use, so this one also serves after the later searches.
    const take = anyButton(page, 'В Гараж').first();
    await take.click();
    await expect(page.getByText('Нет связи с сервером')).toBeVisible();
    await take.click();
    await expect(page.getByText('Пост добавлен в Гараж', { exact: true })).toBeVisible();
    await expect(button(page, 'Добавлено')).toBeDisabled();
    const [taken] = await account.garage();

    // The garage knows what waits there, also after a restart and when it was edited there.
    const findAgain = async () => {
      await openTab(page, 'Лента');
      await search.fill('борщ');
      await button(page, 'Найти').click();
      await expect(page.getByText(/^Борщ, который/)).toBeVisible();
    };
    // After this the text in the garage differs from that of the find, so a comparison of texts
    // would not recognise it.
    await account.request('PATCH', `/garage/${taken?.id}`, { text: 'Борщ' });
    await findAgain();
    await expect(button(page, 'Добавлено')).toBeDisabled();

    // Published or deleted there, it can be taken again.
    await account.request('POST', `/garage/${taken?.id}/send-now`);
    await findAgain();
    await expect(button(page, 'Добавлено')).toHaveCount(0);
    await take.click();
    await expect(button(page, 'Добавлено')).toBeDisabled();
    // Two posts are expected in all: the new one and the one that was sent. Had the lost reply led
    // to a second copy, there would be three.
    const [again, ...others] = await account.garage();
    expect(others).toHaveLength(1);
    await account.request('DELETE', `/garage/${again?.id}`);
    await findAgain();
    await expect(button(page, 'Добавлено')).toHaveCount(0);
  });

  test('a find grows older while it is looked at', async ({ page, account }) => {
    // The find is five minutes old at the start. The page shows 4 or 5, depending on rounding and
    // on how long the loading took.
    const date = new Date(Date.now() - 5 * 60_000).toISOString();
    const find = { owner_id: -TOWN, post_id: 1, text: 'Закат', date };
    const body = { results: [find], total_count: 1, next_from: null };
    // The made-up reply is given up to nine times, so that a repeated search does not bring real
    // finds in between.
    await account.fault({ path: '/parsers/*/search', status: 200, body, times: 9 });
    await account.hideClock();
    // The clock is replaced before the app starts, so that the app's timers run on it.
    await page.clock.install();
    await openTab(page, 'Лента');
    await expect(page.getByText(/^[45]\sмин\.$/)).toBeVisible();
    // Ten minutes pass on the page's clock, and its timers fire. 5 and 10 make 15, with one minute
    // of play on either side. Nothing is reloaded, so the text has to renew itself.
    await page.clock.runFor('10:00');
    await expect(page.getByText(/^1[456]\sмин\.$/)).toBeVisible();
  });

  test('a changed word shows its own finds, not those of the old one', async ({
    page,
    account,
  }) => {
    await openTab(page, 'Лента');
    await expect(page.getByText('Закат сегодня')).toBeVisible();
    await page.getByRole('tab', { name: 'Ещё' }).click();
    await page.getByRole('tab', { name: 'Парсеры' }).click();
    await button(page, 'Закаты: настройки').click();
    await page.getByLabel('Ключевое слово').fill('борщ');
    // The feed hears of the new word before the service does.
    await account.fault({ method: 'PATCH', path: '/parsers/*', delay: 500 });
    await button(page, 'Сохранить').click();
    await page.getByRole('tab', { name: 'Лента' }).click();
    await expect(page.getByText(/^Борщ, который/).last()).toBeVisible();
    // None of the old finds may remain, not even below the new ones.
    await expect(page.getByText('Закат сегодня')).toHaveCount(0);
  });

  // The community is changed twice: before the press, which must count, and while the request is
  // held, which must not.
  test('a find goes to the community chosen a moment before, not to one chosen since', async ({
    page,
    account,
  }) => {
    await openTab(page, 'Лента');
    const take = anyButton(page, 'В Гараж').first();
    await expect(take).toBeVisible();
    await page.getByRole('tab', { name: 'Le' }).click();
    await button(page, 'Следующее сообщество').click();
    await page.getByRole('tab', { name: 'Лента' }).click();
    await account.fault({ method: 'POST', path: '/parsers/*/to-garage', held: 'request' });
    await take.click();
    // Waits until the request is on its way. Without this the second change could come before the
    // app has dealt with the press, and the test would prove nothing.
    const isAsked = async () =>
      (await account.log('POST')).some(({ path }) => path.endsWith('/to-garage'));
    await expect.poll(isAsked).toBe(true);
    await page.getByRole('tab', { name: 'Le' }).click();
    await button(page, 'Следующее сообщество').click();
    await account.letGo();
    await expect(
      page.getByText('Пост добавлен в Гараж: Приют «Добрая лапа»', { exact: true }),
    ).toBeVisible();
    // Exactly one post, and it belongs to the community that was chosen when the button was
    // pressed.
    expect(await account.garage()).toMatchObject([{ target_group: String(SHELTER) }]);
  });
});

test.describe('with a search that is switched off', () => {
  const wall = { parser_type: 'vk_wall', source_url: 'https://vk.com/poberezhie' } as const;
  const search = { parser_type: 'vk_search', keyword: 'закат', is_active: false } as const;
  // The search that is off stands before the wall. Once it is switched on, a feed that chose its
  // parser by position would jump to it.
  test.use({
    data: {
      ...connectedAccount(),
      parsers: [
        { name: 'Закаты', ...search },
        { name: 'Побережье', ...wall },
      ],
    },
  });

  test('the feed stays where it is when that is switched on', async ({ page }) => {
    await openTab(page, 'Лента');
    const chip = (name: string) => page.getByRole('radio', { name });
    await expect(chip('Побережье')).toBeChecked();
    await page.getByRole('tab', { name: 'Ещё' }).click();
    await page.getByRole('tab', { name: 'Парсеры' }).click();
    await page.getByLabel('Показывать в общем поиске, «Закаты»').click();
    await page.getByRole('tab', { name: 'Лента' }).click();
    await expect(chip('Закаты')).toBeVisible();
    await expect(chip('Побережье')).toBeChecked();
  });
});

test('a site’s parser is made, its run outlives the app, and both are found again', async ({
  page,
  account,
}) => {
  await openParsers(page);
  await expect(page.getByText('Нет парсеров')).toBeVisible();
  await button(page, 'Добавить парсер').click();
  await page.getByLabel('Название *').fill('Новости');
  await page.getByLabel('URL источника *', { exact: true }).fill('https://example.com/news');
  await button(page, 'Своё').click();

  // Another tab's way into the settings leaves what is typed alone.
  await page.getByRole('tab', { name: 'Настройки' }).click();
  await button(page, 'Публикация').click();
  await button(page, 'Назад').click();
  await page.getByRole('tab', { name: 'Парсеры' }).click();
  await expect(page.getByLabel('Название *')).toHaveValue('Новости');
  // A restart keeps it too.
  await isKept(page, 'Новости');
  await openParsers(page);
  await button(page, 'Добавить парсер').click();
  await expect(page.getByLabel('Название *')).toHaveValue('Новости');

  await page.getByRole('radio', { name: 'Город у моря' }).click();
  await button(page, 'Создать парсер').click();
  await expect(page.getByText('Парсер создан')).toBeVisible();
  // The match also fixes the number: one parser was made, although the form was left and opened
  // again. It goes to the chosen community and does not publish by itself.
  expect(await parsers(account)).toMatchObject([
    { parser_type: 'site', default_groups: [String(TOWN)], post_immediately: false },
  ]);

  await button(page, 'Запустить сейчас').click();
  await answer(page, 'Запустить');
  await expect(page.getByText('Статус: выполняется')).toBeVisible();
  // The running state is checked at the service too, since the run has to go on there without the
  // page.
  await expect
    .poll(async () => (await parsers(account)).map(({ last_status }) => last_status))
    .toEqual(['running']);
  // With the app gone, the work is finished on the service's side. What is shown afterwards can't
  // come from the page that started it.
  await page.goto('about:blank');
  await account.finishWork();
  await openParsers(page);
  await expect(page.getByText('Статус: успешно')).toBeVisible();
  await page.getByRole('tab', { name: 'Гараж' }).click();
  await expect(page.getByRole('heading', { name: 'Без таймера' })).toBeVisible();
  expect(await account.garage()).toHaveLength(3);
});

test.describe('a parser of an event listing', () => {
  test.use({
    data: {
      ...connectedAccount(),
      parsers: [{ name: 'Афиша', is_snapshot: true, default_groups: [String(TOWN)] }],
    },
  });

  test('loses no community while the settings can’t be loaded', async ({ page, account }) => {
    // So many failures outlast any repeats by the app, until the faults are cleared.
    await account.fault({ method: 'GET', path: '/settings', status: 500, times: 1000 });
    await openParsers(page);
    await page.getByRole('button', { name: 'Афиша: настройки' }).click();
    const retry = page.getByRole('button', { name: /Повторить$/ }).last();
    await expect(retry).toBeVisible();
    // Without the settings the app can't know which communities are connected. It must not call
    // the parser's own one unavailable, as a save after that could drop it.
    await expect(page.getByText('Недоступная группа')).toHaveCount(0);
    await account.clearFaults();
    await retry.click();
    await expect(page.getByRole('checkbox', { name: /Город у моря/ })).toBeChecked();
  });
});

test.describe('a parser that another device changes too', () => {
  const news = { name: 'Новости', source_url: 'https://example.com/news', cron: '0 9 * * *' };
  test.use({
    data: { ...connectedAccount(), parsers: [{ ...news, default_groups: [String(TOWN)] }] },
  });

  test('publishes nothing unasked, and an edit here leaves the change there alone', async ({
    page,
    account,
  }) => {
    await openParsers(page);
    await expect(page.getByText('В 9:00')).toBeVisible();
    const [parser] = await parsers(account);
    const path = `/parsers/${parser?.id}`;
    // The app still shows the old record, by which the finds go to the garage. Its first question
    // is therefore out of date, and after the answer it has to ask again with what is true now.
    await account.request('PATCH', path, { post_immediately: true });
    await button(page, 'Запустить сейчас').click();
    await expect(page.getByText('Найденное ляжет в Гараж')).toBeVisible();
    await answer(page, 'Запустить');
    await expect(page.getByText('Найденное сразу опубликуется в: Город у моря')).toBeVisible();
    await answer(page, 'Отмена');

    await button(page, 'Новости: настройки').click();
    await page.getByLabel('Название', { exact: true }).fill('Новости района');
    // The other device changes the parser while the form is open with an edit of another field.
    await account.request('PATCH', path, { post_immediately: false });
    await isKept(page, 'Новости района');
    // The edit outlives the app.
    await openParsers(page);
    await button(page, 'Новости: настройки').click();
    await expect(page.getByText('Несохранённые правки восстановлены')).toBeVisible();
    await expect(page.getByLabel('Название', { exact: true })).toHaveValue('Новости района');
    await button(page, 'Сохранить').click();
    await expect(page.getByText('Парсер сохранён')).toBeVisible();
    await expect(button(page, 'Новости района: настройки')).toBeVisible();
    // The log has what the app sent, without the two changes made through the account. Only the
    // edited name may be in it: a form sent whole would also carry its old post_immediately and
    // undo the change made elsewhere.
    const sent = (await account.log('PATCH', path)).map(({ body }) => body);
    expect(sent).toEqual([{ name: 'Новости района' }]);
    // The first question was answered with yes, but the second with no, so nothing was run.
    expect(await account.log('POST', `${path}/run-now`)).toEqual([]);
  });
});

test.describe('a parser for whichever community is in use', () => {
  const news = { name: 'Новости', source_url: 'https://example.com/news', cron: '0 9 * * *' };
  // No default_groups are given, so the community in use decides where the finds are published.
  test.use({ data: { ...connectedAccount(), parsers: [{ ...news, post_immediately: true }] } });

  test('publishes to the one chosen a moment before', async ({ page, account }) => {
    await openTab(page, 'Le');
    // While this is held the service still has the old community. The question must already name
    // the new one, and the run must not overtake the change.
    await account.fault({ method: 'PUT', path: '/settings/active-group', held: 'request' });
    await button(page, 'Следующее сообщество').click();
    await page.getByRole('tab', { name: 'Ещё' }).click();
    await page.getByRole('tab', { name: 'Парсеры' }).click();
    await button(page, 'Запустить сейчас').click();
    await expect(page.getByText(/сразу опубликуется в: Приют «Добрая лапа»/)).toBeVisible();
    await answer(page, 'Запустить');
    await expect.poll(() => account.log('PUT', '/settings/active-group')).toHaveLength(1);
    await account.letGo();
    await expect(page.getByText(/Парсинг завершён/)).toBeVisible();
    // A set, because the number of posts does not matter, only that they all went to one place.
    const places = new Set((await account.garage()).map(({ target_group }) => target_group));
    expect(places).toEqual(new Set([String(SHELTER)]));
  });

  // Each entry makes a test of its own, with the key as the end of its title. The first changes
  // the community in the app, the second straight at the service, where the app does not hear of
  // it by itself.
  for (const [where, choose] of Object.entries({
    here: async (page: Page) => {
      await page.getByRole('tab', { name: 'Le' }).tap();
      await button(page, 'Следующее сообщество').tap();
    },
    'on another phone': (_page: Page, account: TestAccount) =>
      account.request('PUT', '/settings/active-group', { group_id: String(SHELTER) }),
  })) {
    test(`publishes where the question said, though another one is chosen ${where}`, async ({
      page,
      account,
    }) => {
      await openParsers(page);
      await button(page, 'Запустить сейчас').click();
      await expect(page.getByText(/сразу опубликуется в: Город у моря/)).toBeVisible();
      // Holds the app's loading of the parsers, so that the other community is chosen between the
      // answer and the run.
      await account.fault({ method: 'GET', path: '/parsers', held: 'request', times: 9 });
      await answer(page, 'Запустить');
      await choose(page, account);
      const getActive = async () =>
        (await account.request<Settings>('GET', '/settings')).active_group_id;
      // The change must have reached the service before the run goes on, or the town would be
      // right by mere chance.
      await expect.poll(getActive).toBe(String(SHELTER));
      // The faults are cleared first, so that later loads are not held; then the waiting ones are
      // let go.
      await account.clearFaults();
      await account.letGo();
      await expect(page.getByText(/Парсинг завершён/)).toBeVisible();
      const places = new Set((await account.garage()).map(({ target_group }) => target_group));
      expect(places).toEqual(new Set([String(TOWN)]));
    });
  }
});

test.describe('a parser to be deleted', () => {
  test.use({
    data: { ...connectedAccount(), parsers: [{ name: 'Афиша города', parser_type: 'site' }] },
  });

  test('is in the trash at once, though that was open just before', async ({ page }) => {
    // The trash is opened while it is empty, so the app has an empty list of it in hand. The
    // deletion must renew that list.
    await openTab(page, 'Ещё');
    await page.getByRole('tab', { name: 'Корзина' }).click();
    await expect(page.getByText('Корзина пуста')).toBeVisible();
    await page.getByRole('tab', { name: 'Парсеры' }).click();
    await button(page, 'Удалить парсер, «Афиша города»').click();
    await answer(page, 'В корзину');
    await expect(page.getByText('Нет парсеров')).toBeVisible();
    await page.getByRole('tab', { name: 'Корзина' }).click();
    await expect(page.getByText('Афиша города')).toBeVisible();
  });
});
