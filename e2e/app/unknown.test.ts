/*
 * Checks that a state the service would not tell is shown as unknown, and not as on, off or empty.
 * Three requests fail from before each test; the screens that depend on them are opened by tab and
 * by notification, and then the faults are cleared.
 */
import { TOWN } from '../../service/demo/communities';
import { expect, test } from '../fixtures';
import { button, openTab } from '../user';

/**
 * The count is high enough to outlast repeated requests, so the failure lasts until the test
 * clears it.
 */
const FAILS = { status: 500, times: 99, body: { detail: 'Сбой' } };

test.beforeEach(({ account }) =>
  account.fault(
    { ...FAILS, method: 'GET', path: '/vk/wall-delete-timers' },
    { ...FAILS, method: 'GET', path: `/vk/comment-guard/${TOWN}/config` },
    { ...FAILS, method: 'GET', path: `/vk/messages/online-status/${TOWN}` },
  ),
);

test('what could not be loaded is told as unknown until it comes', async ({ page, account }) => {
  const push = { type: 'comment_guard', group_id: TOWN, tab: 'journal' };
  await page.goto(`/?push=${JSON.stringify(push)}`);
  await expect(page.getByText(/неизвестно, включён ли он/)).toBeVisible();
  await page.keyboard.press('Escape');

  await openTab(page, 'Стена');
  await expect(page.getByText(/^Таймеры удаления не загрузились/)).toBeVisible();
  await expect(button(page, /^Не получилось узнать, онлайн ли/)).toBeVisible();

  await page.goto(`/?push=${JSON.stringify({ type: 'new_message', group_id: TOWN })}`);
  await expect(page.getByText('Не получилось узнать, онлайн ли сообщество')).toBeVisible();
  await expect(page.getByText('Повторить')).toBeVisible();
  // It is asked for by itself, too.
  await account.clearFaults();
  // «Повторить» is never pressed, so the switch can only become usable through the app's own
  // repeat.
  await expect(page.getByRole('switch', { name: 'Сообщество онлайн' })).toBeEnabled();
});
