/*
 * Checks two starts of the app: one without a session, where a sign-in must survive a reload, and
 * one as the fixtures set it up, with a service that never answers.
 */
import { expect, test } from './fixtures';

test.describe('signed out', () => {
  test.use({ startSignedIn: false });

  test('signs in, and stays signed in after a reload', async ({ page, account }) => {
    await page.goto('/');
    await page.getByPlaceholder('Почта').fill(account.email);
    await page.getByPlaceholder('Пароль').fill('wrong');
    await page.getByRole('button', { name: 'Войти' }).click();
    await expect(page.getByText('Неверная почта или пароль')).toBeVisible();

    await page.getByPlaceholder('Пароль').fill(account.password);
    await page.getByRole('button', { name: 'Войти' }).click();
    await expect(page.getByRole('tab', { name: 'Гараж' })).toBeVisible();

    await page.reload();
    await expect(page.getByRole('tab', { name: 'Гараж' })).toBeVisible();
    await expect(page.getByPlaceholder('Почта')).toHaveCount(0);
  });
});

test('opens without waiting for the service', async ({ page }) => {
  // The handler neither fulfils nor continues a request, so calls to the API hang instead of
  // failing.
  await page.route('**/api/v1/**', () => {});
  await page.goto('/');
  await expect(page.getByRole('tab', { name: 'Гараж' })).toBeVisible();
});
