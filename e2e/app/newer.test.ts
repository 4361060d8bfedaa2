/*
 * Feeds the app data that this version has no names for, and checks that it shows what it can,
 * admits what it can't read and does not destroy the rest. The strange data gets in by two ways:
 * some is put straight into the account through test.use, and some is written into the replies on
 * their way to the page. Those routes must be set before the page is opened, or the first load
 * would get past them. Where a test saves something, it then asks the service, through the
 * account, what was really stored.
 */
import type { Page } from '@playwright/test';
import type { Parser } from '@/records/parsers';
import type { Settings } from '@/records/settings/settings';
import { waitingReport } from '../../scripts/sweep/journeys/account/ordReport';
import { demoBot } from '../../service/demo/bots';
import { TOWN } from '../../service/demo/communities';
import { connectedAccount, connectedGroups } from '../../service/demo/connectedAccount';
import { joinTeam } from '../../service/testing/testTeam';
import { wallPost } from '../../service/vk/wallRecords';
import { expect, test } from '../fixtures';
import { inTown, section, uuid } from '../garageTab';
import { button, openTab, press } from '../user';

// The service and VK change while this version is on people's phones.

type Fields = Record<string, unknown>;

/** Changes the records in the replies to what the app loads from these paths. */
const alter = (page: Page, path: string, change: (record: Fields) => unknown) =>
  page.route(`**/api/v1${path}`, async (route) => {
    // Saves and other writes go on untouched, so the service gets exactly what the app sent.
    if (route.request().method() !== 'GET') return route.continue();
    const response = await route.fetch();
    const json = await response.json();
    // A reply is either a bare list or an object with the list in items. Through flatMap a change
    // may return one record or a list that takes its place: in the teams test one team becomes
    // three records.
    const items = (json.items ?? json).flatMap(change);
    // Status and headers stay those of the real reply. The fields beside items are kept as well,
    // so only the records differ.
    await route.fulfill({ response, json: json.items ? { ...json, items } : items });
  });

/**
 * Buttons that are in the page but not shown are left out, so that a tap finds its target and a
 * count means what the user sees.
 */
const visible = (page: Page, name: string | RegExp) => button(page, name).filter({ visible: true });

/**
 * The order matters: the middle scenario is the one replaced below, and the check at the end goes
 * by position.
 */
const [ad, news, faq] = demoBot().scenarios;
const newerNews = {
  ...news,
  outcome: { kind: 'crm', link: null },
  steps: [
    { id: 'q_1', kind: 'rating', prompt: 'Как вам у нас?', optional: false, options: null },
    {
      id: 'q_2',
      kind: 'choice',
      prompt: 'Что дальше?',
      optional: false,
      options: [
        // biome-ignore lint/suspicious/noThenProperty: the service's name; the value is never awaited
        { id: 'o_1', label: 'Позвать', then: 'operator' },
        // biome-ignore lint/suspicious/noThenProperty: the service's name; the value is never awaited
        { id: 'o_2', label: 'Оплатить', then: { pay: 100 } },
      ],
    },
  ],
};

// A request that is still being altered when the test ends.
test.afterEach(({ page }) => page.unrouteAll({ behavior: 'ignoreErrors' }));

test.describe('a bot of a newer version', () => {
  const bot = { ...demoBot(), scenarios: [ad, newerNews, faq] };
  // Only the town's community gets the newer bot; the others stay as the demo has them. Its id is
  // a number here but a text in the records, hence String.
  const groups = connectedGroups().map((group) =>
    group.group_id === String(TOWN) ? { ...group, bot_enabled: true, bot } : group,
  );
  // The cast lets in values that the types of this version do not allow.
  test.use({ data: connectedAccount({ secretary_bot_enabled: true, groups } as never) });

  test('is shown, and keeps what this one does not know when a button is renamed', async ({
    page,
    account,
  }) => {
    await openTab(page, 'Ещё');
    await press(page, 'Бот-секретарь');
    await press(page, 'Город у моря');
    // The pattern passes over the menu buttons whose labels begin with Реклама or Частые, which
    // leaves the one of the newer scenario.
    await button(page, /^Развернуть кнопку меню «(?!Реклама|Частые)/).tap();
    await expect(page.getByText('Настроено в новой версии Razude').first()).toBeVisible();
    await page.getByLabel('Подпись кнопки меню').fill('Отзыв');
    await visible(page, 'Сохранить').tap();
    await expect(page.getByText('Настройки сохранены')).toBeVisible();
    const { groups } = await account.request<Settings>('GET', '/settings');
    const stored = groups.find(({ group_id }) => group_id === String(TOWN))?.bot;
    // An empty object matches any scenario, but the list must still have three. The middle one
    // must keep its outcome, steps and answers as they were given, with nothing but the label
    // changed.
    expect(stored).toMatchObject({ scenarios: [{}, { ...newerNews, label: 'Отзыв' }, {}] });
  });
});

test.describe('states and kinds of a newer service', () => {
  // Two posts, of which one gets an unknown status later. The other stays ordinary, so that the
  // counts can tell them apart.
  const garage = inTown([{ post_text: 'Каток открыт' }, { post_text: 'Ярмарка в субботу' }]);
  // The kind of sign-in and the kind of shortcut are put into the account itself; the unknown post
  // status, report status and parser type come from the altered replies in the test.
  test.use({
    data: {
      ...garage,
      settings: { ...garage.settings, ord_enabled: true, vk_auth: { kind: 'sso', name: 'Анна' } },
      ordReports: [waitingReport],
      parsers: [{ name: 'Афиша', source_url: 'https://example.com', cron: '0 9 * * *' }],
      shortcuts: [{ shortcut_type: 'stream', label: 'Эфир' }],
    },
  });

  test('allow the least, and the user is told', async ({ page, account }) => {
    await alter(page, '/garage?*', (post) =>
      post.post_text === 'Каток открыт' ? { ...post, status: 'archived' } : post,
    );
    await alter(page, '/ord/reports', (report) => ({ ...report, status: 'checking' }));
    await alter(page, '/parsers', (parser) => ({ ...parser, parser_type: 'max_channel' }));

    await page.goto('/');
    await press(page, 'Эфир');
    await expect(page.getByText(/^Этот ярлык сделан в новой версии/)).toBeVisible();

    await page.getByRole('tab', { name: 'Гараж' }).tap();
    await section(page, 'Без таймера').tap();
    await expect(page.getByText('Каток открыт')).toBeVisible();
    // Two posts are listed but only one may be sent. The offer to delete all counts one as well,
    // so the archived post is left out of both.
    await expect(visible(page, 'Отправить')).toHaveCount(1);
    await expect(page.getByText('Удалить все (1)')).toBeVisible();
    await button(page, 'Открыть запись').first().tap();
    await press(page, 'Назад');

    await page.getByRole('tab', { name: 'Ещё' }).tap();
    await press(page, /^ОРД-отчёты/);
    await press(page, /^Посуда со скидкой/);
    await expect(page.getByText(/не знает, подан ли отчёт/)).toBeVisible();
    // An unknown status could mean that the report is already filed, so the app must not offer to
    // file it.
    await expect(page.getByText('Подать сейчас')).toBeHidden();
    await press(page, 'Назад');

    await page.getByRole('tab', { name: 'Парсеры' }).tap();
    await press(page, 'Афиша: настройки');
    await page.getByLabel('Название').fill('Концерты');
    await press(page, 'Сохранить');
    await expect(page.getByText('Парсер сохранён')).toBeVisible();
    // Renaming a parser of an unknown type must work and leave its schedule as it was.
    expect(await account.request<Parser[]>('GET', '/parsers')).toMatchObject([
      { name: 'Концерты', cron: '0 9 * * *' },
    ]);
  });
});

test.describe('VK', () => {
  // VK gives communities negative owner ids, hence the minus.
  const posts = [wallPost({ id: 900, owner_id: -TOWN, text: 'Город просыпается' })];
  test.use({ data: { ...connectedAccount(), vk: { posts } } });

  // The change is a reviver of JSON.parse: it is called for each key at each depth, inner values
  // first, and what it returns takes the value's place. So one short function reaches the whole
  // reply.
  const alterVk = (page: Page, change: (name: string, value: unknown) => unknown) =>
    page.route('**/api/v1/vk/proxy', async (route) => {
      const response = await route.fetch();
      const json = JSON.parse(await response.text(), change);
      await route.fulfill({ response, json });
    });

  const openInbox = async (page: Page) => {
    await press(page, 'Действия со стеной');
    await press(page, 'Сообщения сообществу');
  };

  test('may send its numbers as texts', async ({ page }) => {
    // A post id of 900 arrives as "900", and so do owner ids, dates and counts.
    await alterVk(page, (_name, value) => (typeof value === 'number' ? String(value) : value));
    await openTab(page, 'Стена');
    await expect(page.getByText('Город просыпается')).toBeVisible();
    await openInbox(page);
    await press(page, /^Артём Никитин/);
    await expect(page.getByPlaceholder('Сообщение...')).toBeVisible();
    await expect(page.getByText('Нет сообщений')).toBeHidden();
  });

  test('a list of which nothing can be read is no empty one', async ({ page }) => {
    // Each list named items, however deep, becomes one entry without the fields of a post or a
    // chat.
    await alterVk(page, (name, value) => (name === 'items' ? [{ uid: 'a' }] : value));
    await openTab(page, 'Стена');
    await expect(page.getByText(/^Приложение не поняло ответ сервера/)).toBeVisible();
    await expect(page.getByText('Стена пуста')).toBeHidden();
    await openInbox(page);
    // The wall below may still show the same message, so the last one is taken for the inbox.
    await expect(page.getByText(/^Приложение не поняло ответ сервера/).last()).toBeVisible();
  });
});

test.describe('teams', () => {
  test.use({ data: {} });

  test('one with a new role does not hide the others', async ({ page, account }) => {
    await joinTeam(account, [TOWN]);
    const viewers = { id: uuid(1), name: 'Зрители', role: 'viewer' };
    // The one team becomes three records: a copy with another id, name and role, a broken one with
    // nothing but an id, and the real team. The broken one must not take the other two with it.
    await alter(page, '/team/workspaces', (team) => [{ ...team, ...viewers }, { id: 5 }, team]);
    await openTab(page, 'Ещё');
    await press(page, 'Команда');
    await expect(button(page, 'Зрители')).toBeVisible();
    await press(page, 'Редакция');
    await expect(page.getByText('Город у моря').filter({ visible: true })).toBeVisible();
  });
});
