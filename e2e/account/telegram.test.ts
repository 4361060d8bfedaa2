import type { Page } from '@playwright/test';
import type { Settings } from '@/records/settings/settings';
import { KITCHEN, TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import type { TestAccount } from '../../service/testing/testAccount';
import { expect, test } from '../fixtures';
import { button, isKept, press, tick } from '../user';

test.use({
  data: connectedAccount({
    tg_enabled: true,
    tg_bot_token: '1:token',
    tg_chat_id: '@first',
    tg_forward_groups: [String(TOWN)],
  }),
});

test.beforeEach(async ({ page }) => {
  await page.goto('/');
  await page.getByPlaceholder('Ссылка на пост VK или Telegram').fill('t.me/c/1/2');
});

/** No row leads to the page, only the error of a private channel, which needs its keys. Its link stays on the phone. */
async function openPage(page: Page) {
  await page.getByRole('tab', { name: 'Le' }).tap();
  await press(page, 'В Креатив');
  await press(page, 'Открыть');
}

const stored = (account: TestAccount) => account.request<Settings>('GET', '/settings');

test('a touched token stays, the video switch saves itself alone, all communities are a choice', async ({
  page,
  account,
}) => {
  await openPage(page);
  const token = page.getByLabel('Bot Token', { exact: true });
  await expect(token).toHaveValue('***');
  await token.tap();
  await expect(token).toHaveValue('');
  const chat = page.getByLabel('Chat ID', { exact: true });
  await chat.fill('@second');
  await expect(page.getByText('«Тест» отправляет в сохранённый чат')).toBeVisible();
  await button(page, 'Тест').tap();
  await expect(page.getByText('Сообщение отправлено')).toBeVisible();

  const video = page.getByRole('switch', { name: 'Скачивать видео локально' });
  await account.fault({ method: 'POST', path: '/settings', status: 500, times: 3 });
  await video.tap();
  await expect(page.getByText('Ошибка сервера')).toBeVisible();
  await expect(video).not.toBeChecked();
  await account.clearFaults();
  await video.tap();
  await expect.poll(async () => (await stored(account)).tg_download_video).toBe(true);
  expect((await stored(account)).tg_chat_id).toBe('@first');
  await expect(chat).toHaveValue('@second');

  // The keys are copied from Telegram, and meanwhile the app may end.
  await isKept(page, '@second');
  await page.goto('/');
  await openPage(page);
  await expect(chat).toHaveValue('@second');

  await tick(page, 'Город у моря');
  await button(page, 'Отмена').tap();
  await tick(page, 'Тёплая кухня');
  await account.request('POST', '/settings', { utm_source: 'elsewhere' });
  await button(page, 'Сохранить').tap();
  await expect(page.getByText('Сохранено')).toBeVisible();
  expect(await stored(account)).toMatchObject({
    tg_bot_token: '***',
    tg_chat_id: '@second',
    tg_forward_groups: [String(TOWN), String(KITCHEN)],
    utm_source: 'elsewhere',
    tg_download_video: true,
  });
  await button(page, 'Тест').tap();
  await expect(page.getByText('Сообщение отправлено')).toBeVisible();
});

test('whoever leaves while a save runs is asked nothing, and hears how it ended', async ({
  page,
  account,
}) => {
  await openPage(page);
  await page.getByLabel('Chat ID', { exact: true }).fill('@second');
  await account.fault({ method: 'POST', path: '/settings', held: 'request' });
  await button(page, 'Сохранить').tap();
  await button(page, 'Назад').tap();
  await expect(page.getByText('Сообщества VK')).toBeVisible();
  await account.letGo();
  await expect(page.getByText('Сохранено')).toBeVisible();
  expect((await stored(account)).tg_chat_id).toBe('@second');
  await expect
    .poll(() => page.evaluate(() => Object.keys(localStorage).join()))
    .not.toContain('unsaved:telegram');
});

test('what is written on the page opened again while it saves outlives the app', async ({
  page,
  account,
}) => {
  const chat = page.getByLabel('Chat ID', { exact: true });
  await openPage(page);
  await chat.fill('@second');
  await account.fault({ method: 'POST', path: '/settings', held: 'request' });
  await button(page, 'Сохранить').tap();
  await button(page, 'Назад').tap();
  await openPage(page);
  await chat.fill('@third');
  await isKept(page, '@third');
  await account.letGo();
  await expect(page.getByText('Сохранено')).toBeVisible();
  await page.goto('/');
  await openPage(page);
  await expect(chat).toHaveValue('@third');
});
