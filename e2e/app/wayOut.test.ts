/*
 * Checks the messages that tell why something is missing and offer a button to the place where it
 * can be changed. Each test creates the lack through account data or faults, presses the button
 * and expects the target on screen. `toBeInViewport` is used for the targets because an element
 * further down the page would already count as visible.
 */
import type { Page } from '@playwright/test';
import { TOWN } from '../../service/demo/communities';
import { connectedAccount, connectedGroups } from '../../service/demo/connectedAccount';
import { FIRST_PERSON } from '../../service/demo/people';
import { communityKey } from '../../service/vk/demoKeys';
import { expect, test } from '../fixtures';
import { button, openTab } from '../user';

// A text that names another page leads there.

const ARTYOM = FIRST_PERSON + 5;
const key = (page: Page) => page.getByRole('textbox', { name: 'Ключ сообщества' });

test.describe('with nothing to show', () => {
  // The connected account stays whole but for its posts, comments and statistics, so the screens
  // are empty for want of content and not of a connection.
  test.use({ data: { ...connectedAccount(), vk: { comments: [], posts: [] }, vkStats: [] } });

  test('no comments lead to their period, and no reach to the key', async ({ page }) => {
    await openTab(page, 'Стена');
    await button(page, 'Действия со стеной').tap();
    await button(page, 'Комментарии').tap();
    await button(page, 'Изменить период').tap();
    await expect(button(page, 'Неделя')).toBeInViewport();

    await openTab(page, 'Ещё');
    await page.getByRole('tab', { name: 'Статистика' }).tap();
    await button(page, 'Перейти к ключу сообщества').tap();
    await expect(key(page)).toBeInViewport();
  });
});

test('messages whose key VK has refused lead to it, and are back once another is saved', async ({
  page,
  account,
}) => {
  // VK reports a refused key inside a reply of status 200, so the error has to be recognised from
  // the body.
  const body = { error: { error_code: 5, error_msg: 'User authorization failed' } };
  // Both the list of conversations and the history of a single chat are refused, since the test
  // enters by each of them.
  for (const vk of ['messages.getConversations', 'messages.getHistory']) {
    await account.fault({ path: '/vk/proxy', vk, status: 200, body, times: 50 });
  }
  await openTab(page, 'Стена');
  await button(page, 'Действия со стеной').tap();
  await button(page, 'Сообщения сообществу').tap();
  await button(page, 'Перейти к ключу сообщества').tap();
  await expect(key(page)).toBeInViewport();

  // A notification opens a chat before its list.
  const push = { type: 'new_message', group_id: TOWN, peer_id: ARTYOM };
  await page.goto(`/?push=${JSON.stringify(push)}`);
  await button(page, 'Перейти к ключу сообщества').tap();
  // The faults go before the new key is saved; otherwise the messages would be refused again
  // whatever the key.
  await account.clearFaults();
  // The added digit makes the key differ from the one `communityKey` gives.
  await key(page).fill(`${communityKey(TOWN)}2`);
  await button(page, 'Сохранить').tap();
  await expect(page.getByText(/кому прислать/)).toBeVisible();
});

test.describe('without a login at VK', () => {
  // There are communities and an active one, but no VK token among the settings, so it is the
  // login that is lacking and not the community.
  test.use({ data: { settings: { groups: connectedGroups(), active_group_id: String(TOWN) } } });

  test('greetings lead to it', async ({ page }) => {
    await page.goto(`/?push=${JSON.stringify({ type: 'birthday_error', group_id: TOWN })}`);
    await button(page, 'Вход ВКонтакте').tap();
    await expect(button(page, 'Войти через ВКонтакте')).toBeInViewport();
  });
});
