import type { Settings } from '@/records/settings/settings';
import { KITCHEN, TOWN } from '../../service/demo/communities';
import { connectedAccount, connectedGroups } from '../../service/demo/connectedAccount';
import type { TestAccount } from '../../service/testing/testAccount';
import { communityKey } from '../../service/vk/demoKeys';
import { expect, test } from '../fixtures';
import { inHours, inTown, openGarage, section } from '../garageTab';
import { answer, button, isKept, leaveApp, openTab, returnToApp } from '../user';

// What was begun for a community is still there after it was disconnected, and nothing claims to work for it.

/** Another phone disconnects the community. */
async function disconnect(account: TestAccount, community: number) {
  const { vk_token, groups } = await account.request<Settings>('GET', '/settings');
  await account.request('POST', '/settings', {
    vk_token,
    groups: groups.filter(({ group_id }) => group_id !== String(community)),
  });
}

test.use({
  data: {
    ...inTown([
      { post_text: 'Ярмарка', scheduled_at: inHours(5), status: 'scheduled' },
      { post_text: 'Пирог', target_group: String(KITCHEN) },
    ]),
    shortcuts: [
      { shortcut_type: 'community_messages', label: 'Письма', params: { group_id: String(TOWN) } },
    ],
  },
});

test('a planned post is found among those of the next community, and goes out there', async ({
  page,
  account,
}) => {
  await disconnect(account, TOWN);
  await openGarage(page);
  await section(page, 'С таймером, 1').tap();
  await expect(page.getByText(/^Сообщество больше не подключено/)).toBeVisible();
  await button(page, 'Открыть запись').first().tap();
  await button(page, /^Группа публикации/).tap();
  await page.getByRole('radio', { name: 'Тёплая кухня' }).tap();
  await expect(page.getByText(/^Сообщество больше не подключено/)).toBeHidden();
  await button(page, 'Отправить').tap();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Отправить' }).tap();
  await expect
    .poll(async () => (await account.wall(KITCHEN)).map(({ text }) => text))
    .toContain('Ярмарка');
});

test('an answer to a subscriber waits until the community is connected again', async ({
  page,
  account,
}) => {
  const before = await account.request<Settings>('GET', '/settings');
  await openTab(page, 'Le');
  await button(page, /Письма/).tap();
  await page.getByRole('button', { name: /^Артём Никитин/ }).tap();
  await page.getByRole('textbox').fill('Пришлите сюда');
  await disconnect(account, TOWN);
  await leaveApp(page);
  await returnToApp(page);
  await expect(page.getByText('Сообщество не подключено')).toBeVisible();
  await expect(button(page, 'Добавить ключ')).toBeHidden();

  const { vk_token, groups } = before;
  await account.request('POST', '/settings', { vk_token, groups });
  await leaveApp(page);
  await returnToApp(page);
  await page.getByRole('button', { name: /^Артём Никитин/ }).tap();
  await expect(page.getByRole('textbox')).toHaveValue('Пришлите сюда');
});

test('an older notification about it leads to where it can be connected again', async ({
  page,
  account,
}) => {
  await disconnect(account, TOWN);
  for (const [type, title] of Object.entries({
    comment_guard: 'Модератор',
    birthday_error: 'Поздравления',
  })) {
    await page.goto(`/?push=${JSON.stringify({ type, group_id: TOWN })}`);
    await expect(page.getByText(`чтобы открыть «${title}»`)).toBeVisible();
  }
  // Also while the service is down.
  await account.fault({ method: 'GET', path: '/settings', status: 503, times: 9 });
  await leaveApp(page);
  await returnToApp(page);
  await expect.poll(async () => (await account.log('GET', '/settings')).at(-1)?.status).toBe(503);
  await button(page, 'Открыть сообщества').tap();
  await expect(button(page, 'Добавить сообщество')).toBeVisible();
});

test('so does one on a slow line, though the phone’s copy of the settings still has it', async ({
  page,
  account,
}) => {
  await openTab(page, 'Le');
  await isKept(page, 'Город у моря');
  await disconnect(account, TOWN);
  await account.fault({ method: 'GET', path: '/settings', held: 'request' });
  await page.goto(`/?push=${JSON.stringify({ type: 'comment_guard', group_id: TOWN })}`);
  await expect(page.getByRole('tab', { name: 'Журнал' })).toBeVisible();
  await account.letGo();
  await expect(button(page, 'Открыть сообщества')).toBeVisible();
});

test('a notification about one that another phone has just connected opens its page at once', async ({
  page,
  account,
}) => {
  const { vk_token, groups } = await account.request<Settings>('GET', '/settings');
  await disconnect(account, TOWN);
  await openTab(page, 'Le');
  await isKept(page, 'Тёплая кухня');
  await account.request('POST', '/settings', { vk_token, groups });
  await account.fault({ method: 'GET', path: '/settings', held: 'request', times: 9 });
  await page.goto(`/?push=${JSON.stringify({ type: 'comment_guard', group_id: TOWN })}`);
  await expect(page.getByRole('tab', { name: 'Журнал' })).toBeVisible();
});

test.describe('stored by its short name', () => {
  const groups = connectedGroups().map((group) =>
    group.group_id === String(TOWN) ? { ...group, group_id: 'gorod_u_morya' } : group,
  );
  test.use({ data: connectedAccount({ groups }) });

  test('it isn’t called disconnected by a notification while VK can’t tell its number', async ({
    page,
    account,
  }) => {
    await account.fault({ path: '/vk/proxy', vk: 'groups.getById', status: 503, times: 99 });
    await page.goto(`/?push=${JSON.stringify({ type: 'comment_guard', group_id: TOWN })}`);
    await expect(page.getByRole('tab', { name: 'Журнал' })).toBeVisible();
    await account.clearFaults();
    await expect(page.getByText('Стоп-слова').first()).toBeVisible();
  });
});

test('a community that was removed by mistake comes back with its key', async ({
  page,
  account,
}) => {
  await openTab(page, 'Ещё');
  await button(page, /^Сообщества VK/).tap();
  await button(page, /^Город у моря, id/).tap();
  await button(page, 'Удалить сообщество').tap();
  await answer(page, 'Удалить');
  await button(page, 'Добавить сообщество').tap();
  await page.getByRole('textbox', { name: 'ID или ссылка VK' }).fill(`vk.com/club${TOWN}`);
  await page.getByRole('textbox', { name: 'Название' }).fill('Город у моря');
  await button(page, 'Добавить').tap();
  await button(page, 'Сохранить').tap();
  await expect(page.getByText('Настройки сохранены')).toBeVisible();
  const { groups } = await account.request<Settings>('GET', '/settings');
  const town = groups.find(({ group_id }) => group_id === String(TOWN));
  expect(town?.community_token).toBe(communityKey(TOWN));
});
