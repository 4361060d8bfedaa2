import type { Page } from '@playwright/test';
import type { Settings } from '@/records/settings/settings';
import { demoBot } from '../../service/demo/bots';
import { TOWN } from '../../service/demo/communities';
import { connectedAccount, connectedGroups } from '../../service/demo/connectedAccount';
import type { TestAccount } from '../../service/testing/testAccount';
import { expect, test } from '../fixtures';
import { answer, button, isKept, openTab } from '../user';

test.use({ data: connectedAccount({ secretary_bot_enabled: true, ord_api_token: 'ord' }) });

const botSwitch = (page: Page) => page.getByRole('switch', { name: /Бот-секретарь|Бот отвечает/ });
const save = (page: Page) => button(page, 'Сохранить').filter({ visible: true });

const stored = async (account: TestAccount) => {
  const { groups } = await account.request<Settings>('GET', '/settings');
  return groups.find(({ group_id }) => group_id === String(TOWN));
};

test('a bot that VK has refused goes off again, with all that was typed and saved meanwhile', async ({
  page,
  account,
}) => {
  await openTab(page, 'Ещё');
  await page.getByRole('button', { name: 'Сообщества VK' }).tap();
  await page.getByRole('button', { name: 'Город у моря' }).filter({ hasText: 'id ' }).tap();
  const refusal = { error: { error_code: 15, error_msg: 'Access denied' } };
  await account.fault({
    path: '/vk/proxy',
    vk: 'groups.getLongPollServer',
    held: 'request',
    status: 200,
    body: refusal,
  });
  await botSwitch(page).tap();
  await page.getByLabel('Хештеги сообщества').fill('#город');
  await save(page).tap();
  await expect.poll(() => stored(account)).toMatchObject({ bot_enabled: true, hashtags: '#город' });
  await expect(save(page)).toHaveCount(0);
  await account.letGo();
  await answer(page, 'ОК');
  await expect(botSwitch(page)).not.toBeChecked();
  // The bot runs until this is saved too.
  await save(page).tap();
  await expect
    .poll(() => stored(account))
    .toMatchObject({ bot_enabled: false, bot: null, hashtags: '#город' });

  await botSwitch(page).tap();
  await expect(page.getByText('Бот подключён к сообществу')).toBeVisible();
  await save(page).tap();
  await expect.poll(() => stored(account)).toMatchObject({ bot_enabled: true, bot: { rev: 1 } });
});

test('a test of the connection that the end of the app has cut off runs again', async ({
  page,
  account,
}) => {
  const proxy = { path: '/vk/proxy', vk: 'groups.getLongPollServer' };
  await account.fault({ ...proxy, held: 'request', times: 9 });
  await openTab(page, 'Ещё');
  await button(page, 'Бот-секретарь').tap();
  await button(page, 'Город у моря').tap();
  await botSwitch(page).tap();
  await isKept(page, 'Город у моря');

  const body = { error: { error_code: 15, error_msg: 'Access denied' } };
  await account.clearFaults();
  await account.fault({ ...proxy, status: 200, body, times: 9 });
  await openTab(page, 'Ещё');
  await answer(page, 'ОК');
  await button(page, 'Бот-секретарь').tap();
  await expect(button(page, 'Город у моря')).toContainText('Выключен');
});

test('a switch on another page leaves an unsaved bot unsaved', async ({ page, account }) => {
  await openTab(page, 'Ещё');
  await button(page, 'Бот-секретарь').tap();
  await button(page, 'Город у моря').tap();
  await botSwitch(page).tap();
  await expect(page.getByText('Бот начнёт отвечать, когда вы нажмёте «Сохранить»')).toBeVisible();
  await isKept(page, 'Город у моря');

  await openTab(page, 'Ещё');
  await button(page, 'Уведомления').tap();
  await page.getByRole('switch', { name: 'Размещённые' }).tap();
  await expect
    .poll(async () => (await account.request<Settings>('GET', '/settings')).notify_posted)
    .toBe(true);
  expect(await stored(account)).toMatchObject({ bot_enabled: false, bot: null });
  await save(page).tap();
  await expect
    .poll(() => stored(account))
    .toMatchObject({ bot_enabled: true, bot: { scenarios: [{ label: 'Реклама' }, {}] } });
});

test.describe('a bot in use', () => {
  const groups = connectedGroups().map((group) =>
    group.group_id === String(TOWN) ? { ...group, bot_enabled: true, bot: demoBot() } : group,
  );
  test.use({ data: connectedAccount({ secretary_bot_enabled: true, groups }) });

  test('two phones rename different buttons, and both names stay', async ({ page, account }) => {
    await openTab(page, 'Ещё');
    await button(page, 'Бот-секретарь').tap();
    await button(page, 'Город у моря').tap();
    await button(page, 'Развернуть кнопку меню «Реклама»').tap();
    await page.getByLabel('Подпись кнопки меню').fill('Реклама у нас');

    const settings = await account.request<Settings>('GET', '/settings');
    const [ad, news, ...others] = demoBot().scenarios;
    const bot = { ...demoBot(), scenarios: [ad, { ...news, label: 'Новость' }, ...others] };
    await account.request('POST', '/settings', {
      groups: settings.groups.map((group) =>
        group.group_id === String(TOWN) ? { ...group, bot } : group,
      ),
    });
    await save(page).tap();
    await expect(page.getByText('Настройки сохранены')).toBeVisible();
    await expect(save(page)).toHaveCount(0);
    const both = [{ label: 'Реклама у нас' }, { label: 'Новость' }, { label: 'Частые вопросы' }];
    expect(await stored(account)).toMatchObject({ bot: { scenarios: both } });
    await expect(button(page, 'Развернуть кнопку меню «Новость»')).toBeVisible();
  });
});

test.describe('bots of which one has lost its key', () => {
  const groups = connectedGroups().map((group, index) => ({
    ...group,
    bot_enabled: true,
    ...(index === 0 && { community_token: '' }),
  }));
  test.use({ data: connectedAccount({ secretary_bot_enabled: true, groups }) });

  test('only those that answer count as switched on', async ({ page }) => {
    await openTab(page, 'Ещё');
    await expect(button(page, 'Бот-секретарь')).toContainText('Включён в 2 сообществах');
  });
});
