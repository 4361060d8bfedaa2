import type { Page } from '@playwright/test';
import type { Parser } from '@/records/parsers';
import type { BannedItem, CommentGuardConfig } from '@/records/settings/guard';
import type { Settings } from '@/records/settings/settings';
import type { Shortcut } from '@/records/shortcuts';
import { KITCHEN, SHELTER, TOWN } from '../../service/demo/communities';
import { connectedAccount, connectedGroups } from '../../service/demo/connectedAccount';
import { FIRST_PERSON } from '../../service/demo/people';
import type { TestAccount } from '../../service/testing/testAccount';
import { wallComment, wallPost } from '../../service/vk/wallRecords';
import { expect, test } from '../fixtures';
import { inHours } from '../garageTab';
import { answer, button as anyButton, isKept, openTab, openWallPost } from '../user';

// What a colleague does with another phone while a page is open here.

const button = (page: Page, name: string | RegExp) =>
  anyButton(page, name).filter({ visible: true }).last();
const field = (page: Page, name: string) => page.getByLabel(name, { exact: true }).last();

async function open(page: Page, tab: string, ...rows: (string | RegExp)[]) {
  await openTab(page, tab);
  for (const row of rows) await button(page, row).tap();
}

const action = { reply: '', ban: null, ban_on_repeat: false };
const guard = { enabled: true, stop_words: [{ pattern: 'казино', action }] };
const guardPath = `/vk/comment-guard/${TOWN}/config`;
const readRules = async (account: TestAccount) =>
  (await account.request<{ config: CommentGuardConfig }>('GET', guardPath)).config;

const readTown = async (account: TestAccount) => {
  const { groups } = await account.request<Settings>('GET', '/settings');
  return groups.find(({ group_id }) => group_id === String(TOWN));
};
const saveTownBot = async (account: TestAccount, greeting: string) => {
  const { groups } = await account.request<Settings>('GET', '/settings');
  const bot = { version: 2, greeting, scenarios: [] };
  await account.request('POST', '/settings', {
    groups: groups.map((group) => (group.group_id === String(TOWN) ? { ...group, bot } : group)),
  });
};

const renewal = (account: TestAccount) =>
  account.request<object>('GET', `/vk/pinned/config/${TOWN}`);

const firstOf = async <T>(account: TestAccount, path: string) => {
  const reply = await account.request<T[] | { items: T[] }>('GET', path);
  return (Array.isArray(reply) ? reply : reply.items)[0] as T;
};

const BAN = { date: 1_700_000_000, reason: 0, comment: '' };
const queued = {
  ...{ owner_id: -TOWN, attachments: [], date: inHours(5) },
  ...{ group_id: String(TOWN), group_name: 'Город у моря' },
  ...{ from_id: 501, from_name: 'Анна Ветрова', from_photo: '' },
};
const base = connectedAccount({
  secretary_bot_enabled: true,
  ord_api_token: 'ord',
  groups: connectedGroups().map((group) => ({ ...group, comment_guard: guard })),
});
test.use({
  data: {
    ...base,
    parsers: [
      { name: 'Афиша', cron: '0 9 * * *', is_snapshot: true, default_groups: [String(TOWN)] },
    ],
    shortcuts: [{ shortcut_type: 'open_url', label: 'Сайт', params: { url: 'example.com/old' } }],
    notes: [{ text: 'Купить плёнку' }],
    templates: [{ title: 'Итоги', text: 'Итоги недели' }],
    bans: [{ group_id: TOWN, owner_id: FIRST_PERSON + 1, end_date: 0, ...BAN }],
    vkQueue: [
      { ...queued, vk_id: 31, source: 'suggested', text: 'Отдам коляску' },
      { ...queued, vk_id: 32, source: 'postponed', text: 'Прогноз' },
    ],
    vk: {
      posts: [
        wallPost({ id: 900, owner_id: -TOWN, text: 'Правила 25', is_pinned: 1 }),
        wallPost({ id: 899, owner_id: -TOWN, text: 'Город просыпается' }),
      ],
      comments: [
        wallComment({
          ...{ id: 901, owner_id: -TOWN, post_id: 899, from_id: FIRST_PERSON + 2, text: 'Слон' },
        }),
      ],
    },
  },
});

type Save = {
  open: (page: Page) => Promise<unknown>;
  theirs: (account: TestAccount) => Promise<unknown>;
  mine: (page: Page) => Promise<unknown>;
  read: (account: TestAccount) => Promise<unknown>;
  both: Record<string, unknown> | unknown[];
};

const saves: Record<string, Save> = {
  'a bot is only switched on, and a colleague has written its first greeting': {
    open: (page) => open(page, 'Ещё', 'Бот-секретарь', 'Город у моря'),
    theirs: (account) => saveTownBot(account, 'Привет от коллеги'),
    async mine(page) {
      await page.getByRole('switch', { name: /Бот отвечает/ }).tap();
      await button(page, 'Сохранить').tap();
    },
    read: readTown,
    both: { bot_enabled: true, bot: { greeting: 'Привет от коллеги', scenarios: [] } },
  },
  'a pin’s text is corrected, and a colleague has switched on its renewal': {
    open: async (page) => {
      await open(page, 'Le', 'Закреп');
      await expect(page.getByText(/^Текущий закреп: ID/)).toBeVisible();
    },
    theirs: (account) =>
      account.request('POST', '/vk/pinned/config', {
        ...{ group_id: String(TOWN), text: 'Правила 25', attachments_str: '' },
        ...{ current_post_id: 900, republish_cycle_minutes: 180, interval_minutes: 10 },
      }),
    async mine(page) {
      await field(page, 'Текст поста').fill('Правила 26');
      await button(page, 'Обновить закреп').tap();
      await answer(page, 'Обновить');
    },
    read: renewal,
    both: { text: 'Правила 26', republish_cycle_minutes: 180, interval_minutes: 10 },
  },
  'a stop word gets an answer, and a colleague has added a ban': {
    async open(page) {
      const push = { type: 'comment_guard', group_id: TOWN, tab: 'rules' };
      await page.goto(`/?push=${JSON.stringify(push)}`);
      await button(page, 'Настроить казино').tap();
    },
    async theirs(account) {
      const stop_words = [{ pattern: 'казино', action: { ...action, ban: 'forever' } }];
      await account.request('PUT', guardPath, { ...(await readRules(account)), stop_words });
    },
    async mine(page) {
      await field(page, 'Ответ от имени сообщества').fill('Без ставок');
      await page.getByRole('button', { name: 'Готово' }).tap();
      await button(page, 'Сохранить').tap();
    },
    read: async (account) => (await readRules(account)).stop_words[0] as object,
    both: { action: { reply: 'Без ставок', ban: 'forever' } },
  },
  'each ticks a community for a parser': {
    open: async (page) => {
      await openTab(page, 'Ещё');
      await page.getByRole('tab', { name: 'Парсеры' }).tap();
      await button(page, 'Афиша: настройки').tap();
    },
    async theirs(account) {
      const { id } = await firstOf<Parser>(account, '/parsers');
      const default_groups = [String(TOWN), String(SHELTER)];
      await account.request('PATCH', `/parsers/${id}`, { default_groups });
    },
    async mine(page) {
      await page.getByRole('checkbox', { name: /Тёплая кухня/ }).tap();
      await button(page, 'Сохранить').tap();
    },
    read: async (account) => (await firstOf<Parser>(account, '/parsers')).default_groups.toSorted(),
    both: [TOWN, SHELTER, KITCHEN].map(String).sort(),
  },
  'a shortcut is renamed, and a colleague has changed its address': {
    open: async (page) => {
      await open(page, 'Le', 'Настроить быстрые ярлыки');
      // The home page behind the list has a button of the same name.
      await expect(button(page, 'Удалить: Сайт')).toBeVisible();
      await button(page, 'Сайт').tap();
    },
    async theirs(account) {
      const { id } = await firstOf<Shortcut>(account, '/shortcuts');
      const params = { url: 'example.com/new', opens_in: 'app' };
      await account.request('PATCH', `/shortcuts/${id}`, { params });
    },
    async mine(page) {
      await field(page, 'Название').fill('Афиша');
      await button(page, 'Сохранить').tap();
    },
    read: (account) => firstOf<Shortcut>(account, '/shortcuts'),
    both: { label: 'Афиша', params: { url: 'example.com/new', opens_in: 'app' } },
  },
};

for (const [what, { open, theirs, mine, read, both }] of Object.entries(saves)) {
  test(`both changes stay when ${what}`, async ({ page, account }) => {
    await open(page);
    await theirs(account);
    await mine(page);
    await expect.poll(() => read(account)).toMatchObject(both);
  });
}

const openMenu = async (page: Page) => {
  await openTab(page, 'Стена');
  await expect(page.getByText('Город просыпается')).toBeVisible();
  await button(page, 'Действия с записью').tap();
};

const ban = (account: TestAccount, person: number, term: string) =>
  account.request('POST', `/vk/comment-guard/${TOWN}/ban`, { owner_id: person, term });
const bans = async (account: TestAccount) => {
  const path = `/vk/comment-guard/${TOWN}/banned`;
  const { items } = await account.request<{ items: BannedItem[] }>('GET', path);
  return items.map(({ owner_id, end_date }) => [owner_id - FIRST_PERSON, end_date === 0]);
};
const setTimer = (account: TestAccount, hours: number) =>
  account.request('POST', '/vk/wall-delete-timers', {
    ...{ group_id: String(TOWN), owner_id: -TOWN, post_id: 899 },
    ...{ delete_at: inHours(hours), post_text: null },
  });

type Removal = {
  /** Up to the usual question, and the answer to it. */
  begin: (page: Page, account: TestAccount) => Promise<unknown>;
  yes: string;
  theirs: (account: TestAccount) => Promise<unknown>;
  asked: string;
  /** What would be gone without another question. */
  read: (account: TestAccount) => Promise<unknown>;
  stays: Record<string, unknown> | unknown[];
};

const changeFirst = async (account: TestAccount, path: string, change: object) => {
  const { id } = await firstOf<{ id: string }>(account, path);
  await account.request('PATCH', `${path}/${id}`, change);
};

const removals: Record<string, Removal> = {
  'a note': {
    async begin(page) {
      await page.goto('/');
      await button(page, 'Меню заметки').tap();
      await button(page, 'Удалить').tap();
    },
    yes: 'Удалить',
    theirs: (account) => changeFirst(account, '/notes', { text: 'Плёнка и кадр' }),
    asked: 'Заметку уже изменили',
    read: (account) => firstOf(account, '/notes'),
    stays: { text: 'Плёнка и кадр' },
  },
  'a template': {
    async begin(page) {
      await open(page, 'Ещё', 'Инструменты', 'Шаблоны', 'Итоги');
      await button(page, 'Удалить').tap();
    },
    yes: 'Удалить',
    theirs: (account) => changeFirst(account, '/templates', { text: 'Итоги месяца' }),
    asked: 'Шаблон уже изменили',
    read: (account) => firstOf(account, '/templates'),
    stays: { text: 'Итоги месяца' },
  },
  'a post on the wall': {
    async begin(page) {
      await openMenu(page);
      await button(page, 'Удалить').tap();
    },
    yes: 'Удалить',
    theirs: (account) =>
      account.vk('wall.edit', { owner_id: -TOWN, post_id: 899, message: 'Город проснулся' }),
    asked: 'Пост уже изменили',
    read: async (account) => (await account.wall(TOWN)).map(({ text }) => text),
    stays: ['Правила 25', 'Город проснулся'],
  },
  'a post that waits at VK': {
    async begin(page) {
      await openTab(page, 'Гараж');
      await page.getByRole('heading', { name: 'С таймером' }).tap();
      await button(page, 'Удалить').tap();
    },
    yes: 'Удалить',
    theirs: (account) => account.request('PATCH', `/vk/-${TOWN}/32`, { text: 'Прогноз: шторм' }),
    asked: 'Пост уже изменили',
    read: (account) => firstOf(account, '/vk/postponed'),
    stays: { text: 'Прогноз: шторм' },
  },
  'a post that moves from VK to the garage with changes': {
    async begin(page) {
      await openTab(page, 'Гараж');
      await page.getByRole('heading', { name: 'С таймером' }).tap();
      await button(page, 'Изменить').tap();
      await field(page, 'Текст поста').fill('Прогноз на завтра');
      await button(page, 'Перенести в Гараж').tap();
    },
    yes: 'Перенести',
    theirs: (account) => account.request('PATCH', `/vk/-${TOWN}/32`, { text: 'Прогноз: шторм' }),
    asked: 'Пост уже изменили',
    read: (account) => firstOf(account, '/vk/postponed'),
    stays: { text: 'Прогноз: шторм' },
  },
  'a suggestion that its author has rewritten': {
    async begin(page) {
      await openTab(page, 'Гараж');
      await page.getByRole('heading', { name: 'Предложенные' }).tap();
      await button(page, 'Одобрить').tap();
    },
    yes: 'Одобрить',
    theirs: (account) => account.request('PATCH', `/vk/-${TOWN}/31`, { text: 'Продам гараж' }),
    asked: 'Теперь он начинается так: «Продам гараж»',
    read: (account) => firstOf(account, '/vk/suggested'),
    stays: { text: 'Продам гараж' },
  },
  'a suggestion that is rejected': {
    async begin(page) {
      await openTab(page, 'Гараж');
      await page.getByRole('heading', { name: 'Предложенные' }).tap();
      await button(page, 'Отклонить').tap();
    },
    yes: 'Отклонить',
    theirs: (account) => account.request('PATCH', `/vk/-${TOWN}/31`, { text: 'Продам гараж' }),
    asked: 'Пост уже изменили',
    read: (account) => firstOf(account, '/vk/suggested'),
    stays: { text: 'Продам гараж' },
  },
  'a timer': {
    async begin(page, account) {
      await setTimer(account, 5);
      await openMenu(page);
      await button(page, 'Отменить таймер удаления').tap();
    },
    yes: 'Отменить таймер',
    theirs: (account) => setTimer(account, 48),
    asked: 'Таймер удаления уже изменили',
    read: async (account) => {
      const path = `/vk/wall-delete-timers?group_id=${TOWN}`;
      const timers = await account.request<{ status: string }[]>('GET', path);
      return timers.filter(({ status }) => status === 'pending');
    },
    stays: [{}],
  },
  'a conversation': {
    async begin(page) {
      await open(page, 'Стена', 'Действия со стеной', 'Сообщения сообществу', /^Артём Никитин/);
      await expect(page.getByText(/кому прислать/)).toBeVisible();
      await button(page, 'Действия с диалогом').tap();
      await button(page, 'Очистить историю').tap();
    },
    yes: 'Очистить',
    theirs: (account) => account.happens('writes', { group: TOWN, person: 5, text: 'Ещё вопрос' }),
    asked: 'Появилось новое сообщение',
    read: async (account) => {
      const params = { peer_id: FIRST_PERSON + 5 };
      const { items } = await account.vk<{ items: object[] }>('messages.getHistory', params, TOWN);
      return items[0];
    },
    stays: { text: 'Ещё вопрос' },
  },
  'a ban': {
    async begin(page) {
      const push = { type: 'comment_guard', group_id: TOWN, tab: 'banned' };
      await page.goto(`/?push=${JSON.stringify(push)}`);
      await button(page, 'Разблокировать').tap();
    },
    yes: 'Разблокировать',
    theirs: (account) => ban(account, FIRST_PERSON + 1, 'year'),
    asked: 'Блокировку уже изменили',
    read: bans,
    stays: [[1, false]],
  },
  'a colleague’s ban for ever, by one for a week': {
    async begin(page) {
      await openTab(page, 'Стена');
      await openWallPost(page, 'Город просыпается');
      await button(page, /^Удалить комментарий, /).tap();
      await button(page, 'неделя').tap();
    },
    yes: 'Удалить и заблокировать на неделю',
    theirs: (account) => ban(account, FIRST_PERSON + 2, 'forever'),
    asked: 'Уже в чёрном списке навсегда',
    read: bans,
    stays: [
      [2, true],
      [1, true],
    ],
  },
};

for (const [what, { begin, yes, theirs, asked, read, stays }] of Object.entries(removals)) {
  test(`what a colleague has changed while a question was open goes only after another one: ${what}`, async ({
    page,
    account,
  }) => {
    await begin(page, account);
    const dialog = page.getByRole('alertdialog');
    const confirm = dialog.getByRole('button', { name: yes }).or(button(page, yes));
    await expect(confirm.last()).toBeVisible();
    await theirs(account);
    await confirm.last().tap();
    await expect(dialog).toContainText(asked);
    await answer(page, 'Отмена');
    await expect(dialog).toHaveCount(0);
    expect(await read(account)).toMatchObject(stays);
  });
}

test('a template edited before the app ended replaces a colleague’s newer one only after a question', async ({
  page,
  account,
}) => {
  const openTemplate = () => open(page, 'Ещё', 'Инструменты', 'Шаблоны', 'Итоги');
  await openTemplate();
  await field(page, 'Текст').fill('Итоги года');
  await isKept(page, 'Итоги года');
  await changeFirst(account, '/templates', { text: 'Итоги месяца' });
  await openTemplate();
  await expect(field(page, 'Текст')).toHaveValue('Итоги года');
  await button(page, 'Сохранить').tap();
  await expect(page.getByRole('alertdialog')).toContainText('Шаблон уже изменили');
  expect(await firstOf(account, '/templates')).toMatchObject({ text: 'Итоги месяца' });
  await answer(page, 'Заменить');
  await expect.poll(() => firstOf(account, '/templates')).toMatchObject({ text: 'Итоги года' });
});

test('a pair of «Замена» with a field that this version doesn’t know is changed, not doubled', async ({
  page,
  account,
}) => {
  const settings = await account.request<Settings>('GET', '/settings');
  const pairs = ['тчк', 'зпт'].map((find) => ({ find, replace: '', whole_word: true }));
  const body = { ...settings, text_replacements: pairs };
  await account.fault({ method: 'GET', path: '/settings', status: 200, body, times: 100 });
  await open(page, 'Ещё', 'Инструменты', 'Кнопки под текстовым вводом', 'Замена');
  await page.getByPlaceholder('на что').first().fill('.');
  await button(page, 'Удалить пару').tap();
  await button(page, 'Готово').tap();
  await expect.poll(() => account.log('POST', '/settings')).not.toEqual([]);
  const [save] = await account.log('POST', '/settings');
  expect(save?.body).toMatchObject({ text_replacements: [{ ...pairs[0], replace: '.' }] });
});
