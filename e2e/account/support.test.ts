import type { Page } from '@playwright/test';
import { expect, test } from '../fixtures';
import { openTab } from '../user';

const message = 'Не открывается стена, снимок ниже';
const screenshot = {
  name: 'wall.png',
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8DwHwAFBQIAX8jx0gAAAABJRU5ErkJggg==',
    'base64',
  ),
};

async function openForm(page: Page) {
  await openTab(page, 'Ещё');
  // The home tab has a row «Поддержка» too: wait for the settings, and take the last one.
  await expect(page.getByRole('button', { name: 'Справка' })).toBeVisible();
  await page.getByRole('button', { name: 'Поддержка' }).last().tap();
  await page.getByRole('button', { name: 'Написать в приложении' }).tap();
}

async function write(page: Page) {
  await openForm(page);
  await page.getByRole('radio', { name: 'Баг' }).tap();
  await page.getByPlaceholder('Опишите проблему или идею...').fill(`  ${message}  `);
  const dialog = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Прикрепить' }).tap();
  const gallery = await dialog;
  await expect(page.getByRole('button', { name: 'Отправить' })).toBeDisabled();
  await gallery.setFiles(screenshot);
  await expect(page.getByAltText('Прикреплённый скриншот')).toBeVisible();
}

test('feedback with a picture reaches the service', async ({ page, account }) => {
  await write(page);
  await page.getByRole('button', { name: 'Отправить' }).tap();
  await expect(page.getByText('Спасибо, сообщение ушло.')).toBeVisible();
  const [request] = await account.log('POST', '/feedback/submit');
  expect(request?.body).toMatchObject({
    message,
    category: 'bug',
    screenshot: { name: 'screenshot.png', type: 'image/png' },
  });
});

test('what was typed survives a failed request and a stray touch', async ({ page, account }) => {
  await account.fault({
    method: 'POST',
    path: '/feedback/submit',
    status: 503,
    body: { detail: 'Поддержка на обеде' },
  });
  await write(page);
  await page.getByRole('button', { name: 'Отправить' }).tap();
  await expect(page.getByRole('alert')).toHaveText('Поддержка на обеде');
  await page.touchscreen.tap(200, 40);
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Остаться' }).tap();
  await expect(page.getByPlaceholder('Опишите проблему или идею...')).toHaveValue(/стена/);

  await page.getByRole('button', { name: 'Отправить' }).tap();
  await expect(page.getByText('Спасибо, сообщение ушло.')).toBeVisible();
});

test('a message that fails after the form was left is told of and kept', async ({
  page,
  account,
}) => {
  await account.fault({
    method: 'POST',
    path: '/feedback/submit',
    status: 503,
    held: 'request',
  });
  await write(page);
  await page.getByRole('button', { name: 'Отправить' }).tap();
  // Text added now would be deleted together with the sent message.
  await expect(page.getByPlaceholder('Опишите проблему или идею...')).not.toBeEditable();
  await page.getByRole('button', { name: 'Назад' }).last().tap();
  await account.letGo();
  await page.getByText('Сообщение в поддержку не отправлено').waitFor();
  await page.getByRole('button', { name: 'Написать в приложении' }).tap();
  await expect(page.getByPlaceholder('Опишите проблему или идею...')).toHaveValue(/стена/);
});

test('what was typed is there again when the sign-in ends on sending', async ({
  page,
  account,
}) => {
  await write(page);
  await account.fault({ path: '/auth/refresh', status: 401 });
  await account.expireAccessToken();
  await page.getByRole('button', { name: 'Отправить' }).tap();
  await expect(page.getByText(/больше не действует/)).toBeVisible();
  await page.getByRole('button', { name: 'Закрыть' }).last().tap();
  await page.getByPlaceholder('Email').fill(account.email);
  await page.getByPlaceholder('Пароль').fill(account.password);
  await page.getByRole('button', { name: 'Войти' }).tap();
  await expect(page.getByRole('tab', { name: 'Гараж' })).toBeVisible();

  await openForm(page);
  await expect(page.getByPlaceholder('Опишите проблему или идею...')).toHaveValue(/стена/);
});

test('a tapped push leads to its place at once, and the message begun stays for later', async ({
  page,
}) => {
  await write(page);
  await page.evaluate(() =>
    dispatchEvent(new CustomEvent('noticetap', { detail: { type: 'post_error' } })),
  );
  await expect(page.getByRole('tab', { name: 'Гараж', selected: true })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Остаться' })).toBeHidden();
  await openForm(page);
  await expect(page.getByPlaceholder('Опишите проблему или идею...')).toHaveValue(/стена/);
});
