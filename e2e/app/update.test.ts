/*
 * Follows the offer of a newer version from the service's answer to the downloaded file, and the
 * search for updates by hand. Faults on the version path stand in for a release and are used up
 * one per request, so their order against page loads and presses matters.
 */
import { expect, test } from '../fixtures';
import { answer, button, openTab } from '../user';

const path = '/app/version';

test('an answer about versions that is none ends nothing, and a newer version is offered and fetched once', async ({
  page,
  account,
}) => {
  // The first start gets the web page and the reload gets version 9.0.0. Its changelog is a plain
  // string here, not a list as in the other test, and the offer has to appear all the same.
  await account.fault(
    { path, status: 200, html: '<p>Wi-Fi</p>' },
    { path, status: 200, body: { version: '9.0.0', download_url: '/app/new', changelog: 'soon' } },
  );
  await page.goto('/');
  // Waits until the first answer has been asked for, so that the reload meets the second.
  await expect.poll(() => account.log('GET', path)).toHaveLength(1);
  await expect(page.getByLabel('Текст заметки')).toBeVisible();
  await page.reload();
  await expect(page.getByText('Обновление v9.0.0')).toBeVisible();

  await account.fault({ path: '/app/new', status: 503 });
  await button(page, 'Обновить').tap();
  await expect(page.getByText(/^Не удалось скачать обновление \(сервер ответил 503/)).toBeVisible();
  const headers = { 'Content-Type': 'application/vnd.android.package-archive' };
  await page.route('**/app/new', (route) => route.fulfill({ body: 'PK', headers }));
  // The wait begins before the press, or a quick download could be missed.
  const download = page.waitForEvent('download');
  await button(page, 'Обновить').tap();
  expect((await download).suggestedFilename()).toBe('razude-v9.0.0.apk');
});

test('the user looks for updates himself, and can do without the reminder', async ({
  page,
  account,
}) => {
  const changes = ['Заметки'];
  const body = { version: '9.0.0', download_url: '/app/new', changelog: [{ changes }] };
  await account.fault({ path, status: 200, body });
  await openTab(page, 'Ещё');
  await button(page, /^Аккаунт/).tap();
  await page.getByRole('switch', { name: 'Напоминать о новой версии' }).tap();
  await button(page, /^Проверить обновления/).tap();
  await expect(page.getByText('Установлена последняя версия (1.0.0)')).toBeVisible();
  // The start used up the first answer, so the first check by hand reached the service's own. This
  // one makes the next check find 9.0.0.
  await account.fault({ path, status: 200, body });
  await button(page, /^Проверить обновления/).tap();
  await expect(page.getByRole('alertdialog')).toContainText('Что нового:\nЗаметки');
  await answer(page, 'Позже');
  await page.getByRole('tab', { name: 'Le' }).click();
  await expect(page.getByLabel('Текст заметки')).toBeVisible();
  // The version is known by now, so only the switched-off reminder keeps the offer away.
  await expect(page.getByText('Обновление v9.0.0')).toHaveCount(0);
});
