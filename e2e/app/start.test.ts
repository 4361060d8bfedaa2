/*
 * Checks the ways into the app: signing in by hand, opening while the service is silent,
 * recovering from a script or settings that came wrong, and being signed out in the middle of use.
 * The tests disturb replies in two places, in the browser with `page.route` and through
 * `account.fault`, and then look at what the screen still offers. Outside the signed-out group
 * they start with the fixture's account already signed in.
 */
import { connectedAccount } from '../../service/demo/connectedAccount';
import { testAccount } from '../../service/testing/testAccount';
import { expect, test } from '../fixtures';
import { openTab } from '../user';

test.describe('signed out', () => {
  test.use({ startSignedIn: false });

  test('signs in, and stays signed in after a reload', async ({ page, account }) => {
    await page.goto('/');
    await page.getByPlaceholder('Email').fill(account.email);
    await page.getByPlaceholder('Пароль').fill('wrong');
    await page.getByRole('button', { name: 'Войти' }).click();
    await expect(page.getByText('Неверная почта или пароль')).toBeVisible();

    // The email is not filled in again, so the form has to keep it after the refusal.
    await page.getByPlaceholder('Пароль').fill(account.password);
    await page.getByRole('button', { name: 'Войти' }).click();
    await expect(page.getByRole('tab', { name: 'Гараж' })).toBeVisible();

    await page.reload();
    await expect(page.getByRole('tab', { name: 'Гараж' })).toBeVisible();
    await expect(page.getByPlaceholder('Email')).toHaveCount(0);
  });
});

test('opens without waiting for the service', async ({ page }) => {
  // A handler that neither fulfils nor aborts leaves the request pending for good, so the tab can
  // only appear if nothing waits for a reply.
  await page.route('**/api/v1/**', () => {});
  await page.goto('/');
  await expect(page.getByRole('tab', { name: 'Гараж' })).toBeVisible();
});

test('screens that could not be fetched open as soon as they can', async ({ page }) => {
  // Only the first matching request is aborted. The heading therefore depends on the app asking
  // for the script again.
  await page.route('**/screens-*.js', (route) => route.abort(), { times: 1 });
  await openTab(page, 'Гараж');
  await expect(page.getByRole('heading', { name: 'Гараж' })).toBeVisible();
});

for (const [what, reply] of [
  ['a web page', { contentType: 'text/html', body: '<html>Войдите в сеть отеля</html>' }],
  ['an empty record', { json: {} }],
  ['a broken community', { json: { vk_token: 'key', groups: [null, { group_id: '1' }] } }],
] as const) {
  test(`${what} in place of the settings locks nobody out`, async ({ page }) => {
    // `fulfill` answers with status 200 unless told otherwise, so the status gives none of the
    // three replies away.
    await page.route('**/api/v1/settings', (route) => route.fulfill(reply));
    await openTab(page, 'Гараж');
    await expect(page.getByRole('heading', { name: 'Гараж' })).toBeVisible();

    await page.unrouteAll();
    // Press and check are repeated together, because a press may come before the proper settings
    // do. The short inner timeout lets a vain press give way to the next one quickly.
    await expect(async () => {
      await page.getByRole('button', { name: 'Создать запись' }).click();
      await expect(page.getByLabel('Текст поста')).toBeVisible({ timeout: 500 });
    }).toPass();
    await page.reload();
    await expect(page.getByRole('tab', { name: 'Гараж' })).toBeVisible();
  });
}

test('an ended sign-in leads out of every screen, and the next account starts afresh', async ({
  page,
  account,
  baseURL,
}) => {
  await openTab(page, 'Ещё');
  // Both refusals are needed: with the first alone, a successful refresh could renew the sign-in.
  await account.fault(
    { path: '/docs/help/*', status: 401 },
    { method: 'POST', path: '/auth/refresh', status: 401 },
  );
  await page.getByText('Справка').click();
  await expect(page.getByPlaceholder('Email')).toBeVisible();
  await expect(page.getByRole('tab')).toHaveCount(0);

  const next = await testAccount(baseURL ?? '');
  await page.getByPlaceholder('Email').fill(next.email);
  await page.getByPlaceholder('Пароль').fill(next.password);
  await page.getByRole('button', { name: 'Войти' }).click();
  // The former account was on «Ещё», so a tab carried over from it would fail here.
  await expect(page.getByRole('tab', { selected: true })).toHaveAccessibleName('Le');
});

test.describe('without notices of errors', () => {
  test.use({ data: connectedAccount({ notify_errors: false }) });

  test('a load that fails at the start gives none', async ({ page, account }) => {
    // The init script runs before the page's own scripts, so the app finds this class from its
    // start. Each notice writes its title into the document's, where the test can read it.
    await page.addInitScript(() => {
      class Notice {
        static permission = 'granted';
        static requestPermission = async () => 'granted';
        constructor(title: string) {
          document.title = title;
        }
      }
      Object.assign(window, { Notification: Notice });
    });
    await account.fault({ path: '/shortcuts', status: 500, times: 3 });
    await page.goto('/');
    // The visible error has to come first: the negative check below would pass at once if the load
    // had not failed yet.
    await expect(page.getByText('Не удалось загрузить ярлыки')).toBeVisible();
    await expect(page).not.toHaveTitle('Ошибка загрузки');
  });
});
