/*
 * Drives the in-app help through the page: searching across its pages, copying an example, and
 * showing a page whose load fails. Every test enters through one shared helper, which ends only
 * once the help's heading is visible, so later steps never act on the screen beneath. The failing
 * page has to be set up before that helper runs, or the first load would succeed.
 */
import type { Page } from '@playwright/test';
import { expect, test } from '../fixtures';
import { openTab } from '../user';

test.use({ permissions: ['clipboard-read', 'clipboard-write'] });

async function openHelp(page: Page) {
  await openTab(page, 'Ещё');
  await page.getByRole('button', { name: 'Справка' }).tap();
  await expect(page.getByRole('heading', { name: 'Справка' })).toBeVisible();
}

test('search finds a word on every page, leads to it and tints it', async ({ page }) => {
  await openHelp(page);
  await page.getByRole('button', { name: 'Поиск по справке' }).tap();
  await page.getByRole('textbox', { name: 'Поиск по справке' }).fill('водяной знак');
  await expect(page.getByRole('button', { name: /^Креатив/ })).toBeVisible();
  await page.getByRole('button', { name: /^Креатив/ }).tap();

  await expect(page.getByText('Найдено: «водяной знак»')).toBeVisible();
  await expect(page.getByText('Водяной знак', { exact: true })).toBeInViewport();
  // The note about the match is itself a button, and tapping it must leave the heading of the page
  // in view.
  await page.getByRole('button', { name: /^Найдено/ }).tap();
  await expect(page.getByRole('heading', { name: 'Креатив' })).toBeInViewport();

  await page.getByRole('button', { name: 'Поиск по справке' }).tap();
  await page.getByRole('textbox', { name: 'Поиск по справке' }).fill('дирижабль');
  await expect(page.getByText('Ничего не найдено')).toBeVisible();
  // Escape closes one layer at a time: the first press leaves the search and the second closes the
  // help.
  await page.keyboard.press('Escape');
  await expect(page.getByRole('tab', { name: 'Креатив' })).toBeInViewport();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('heading', { name: 'Справка' })).toBeHidden();
});

test('an example is copied by its button', async ({ page }) => {
  await openHelp(page);
  await page.getByRole('tab', { name: 'Гараж' }).last().tap();
  await page.getByRole('button', { name: 'Скопировать пример' }).last().tap();
  await expect(page.getByText('Скопировано').first()).toBeVisible();
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe(
    'https://example.com/news/42',
  );
});

test('a page that cannot be loaded says so, the others work', async ({ page, account }) => {
  // The fault names one path, so the page under «Гараж» still loads.
  await account.fault({ method: 'GET', path: '/docs/help/le', status: 500, times: 2 });
  await openHelp(page);
  await expect(page.getByText('Не удалось загрузить')).toBeVisible();
  await page.getByRole('tab', { name: 'Гараж' }).last().tap();
  await expect(page.getByRole('heading', { name: 'Разделы' })).toBeVisible();
});
