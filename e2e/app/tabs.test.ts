import type { Page } from '@playwright/test';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { expect, test } from '../fixtures';
import { openTab } from '../user';

// A mouse would drag a post's picture along instead of the page.
test.use({ data: { ...connectedAccount(), vk: { posts: [] } } });

async function expectTab(page: Page, name: string) {
  // The app's tabs come first, before those of a page.
  await expect(page.getByRole('tab', { selected: true }).first()).toHaveAccessibleName(name);
}

/** Swipes at the height of a section label of the settings: the browser would take it for a press on a row. */
async function swipe(page: Page, dx: number) {
  const label = page.getByText('Работа с сообществами');
  // Before their first visit the settings are not drawn.
  const top = (await label.count()) > 0 ? await label.boundingBox() : { y: 400 };
  const from = { x: 206 - dx / 2, y: (top?.y ?? 0) + 5 };
  await page.mouse.move(from.x, from.y);
  await page.mouse.down();
  for (let step = 1; step <= 8; step++) await page.mouse.move(from.x + (dx * step) / 8, from.y);
  await page.mouse.up();
}

test('moves between tabs by press and swipe, goes back through them and leaves', async ({
  page,
}) => {
  await page.goto('/');
  await expectTab(page, 'Le');

  await page.getByRole('tab', { name: 'Стена' }).click();
  await expectTab(page, 'Стена');
  await expect(page.getByRole('button', { name: 'Вставить' })).toBeHidden();

  await swipe(page, -300);
  await expectTab(page, 'Ещё');
  await swipe(page, -300);
  await expectTab(page, 'Ещё');
  await swipe(page, 300);
  await expectTab(page, 'Стена');

  await page.keyboard.press('Escape');
  await expectTab(page, 'Ещё');
  await page.keyboard.press('Escape');
  await expectTab(page, 'Стена');
  await page.keyboard.press('Escape');
  await expectTab(page, 'Le');

  await page.keyboard.press('Escape');
  await expect(page.getByText('Нажмите ещё раз для выхода')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(page).toHaveURL('about:blank');
});

test('back during the way to a tab returns for good', async ({ page }) => {
  await openTab(page, 'Ещё');
  await page.keyboard.press('Escape');
  await page.waitForTimeout(400);
  await expectTab(page, 'Le');
  await page.getByRole('tab', { name: 'Ещё' }).click();
  await expectTab(page, 'Ещё');
  await expect(page.getByRole('tab', { name: 'Настройки' })).toBeVisible();
});

test.describe('without a VK connection', () => {
  test.use({ data: { settings: { vk_token: '' } } });

  test('the feed leads to the connection, and back returns to it', async ({ page }) => {
    await openTab(page, 'Лента');
    await expectTab(page, 'Лента');
    // The first tab, still sliding away, has such a button too.
    const login = page.getByRole('button', { name: 'Войти через ВКонтакте' });
    await expect(login).toHaveCount(1);
    await login.click();
    await expect(page.getByRole('heading', { name: 'Вход ВКонтакте' })).toBeVisible();
    await page.keyboard.press('Escape');
    await expect(login).toBeVisible();
  });
});
