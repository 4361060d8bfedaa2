import type { Page } from '@playwright/test';
import type { Parser } from '@/records/parsers';
import type { CommentGuardConfig } from '@/records/settings/guard';
import type { Settings } from '@/records/settings/settings';
import type { Shortcut } from '@/records/shortcuts';
import { KITCHEN, SHELTER, TOWN } from '../../service/demo/communities';
import { connectedAccount, connectedGroups } from '../../service/demo/connectedAccount';
import type { TestAccount } from '../../service/testing/testAccount';
import { wallPost } from '../../service/vk/wallRecords';
import { expect, test } from '../fixtures';
import { answer, button as anyButton, openTab } from '../user';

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
    vk: { posts: [wallPost({ id: 900, owner_id: -TOWN, text: 'Правила 25', is_pinned: 1 })] },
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
