import type { Page } from '@playwright/test';
import { expect, test } from '../fixtures';
import { share } from '../share';
import { answer, button, isKept, openTab } from '../user';

const field = (page: Page) => page.getByLabel('Текст поста');

test('two texts begun at once outlive a question, a killed app and the end of the sign-in', async ({
  page,
  account,
}) => {
  await openTab(page, 'Гараж');
  await button(page, 'Создать запись').tap();
  await field(page).fill('Открываем вер');
  await isKept(page, 'Открываем вер');
  await openTab(page, 'Гараж');
  await button(page, 'Создать запись').tap();
  await expect(field(page)).toHaveValue('Открываем вер');

  await share(page, { text: 'Рецепт пирога' });
  await answer(page, 'Остаться');
  await button(page, 'Назад').tap();
  await answer(page, 'Выйти');
  await button(page, 'Создать запись').tap();
  await expect(field(page)).toHaveValue('Открываем вер');
  await field(page).fill('Открываем веранду');
  await button(page, 'Сохранить и закрыть').tap();
  const toast = page.getByText('Новость добавлена в гараж');
  await expect(toast).toBeVisible();
  await expect(page.getByText('Открываем веранду')).toBeVisible();

  // The toast slides over the button.
  await expect(toast).toBeHidden();
  await button(page, 'Создать запись').tap();
  await expect(field(page)).toHaveValue('Рецепт пирога');
  await account.fault({ path: '/auth/refresh', status: 401 });
  await account.expireAccessToken();
  await field(page).fill('Рецепт пирога с вишней');
  await button(page, 'Сохранить').tap();
  await expect(page.getByText(/^Вход больше не действует/)).toBeVisible();
  await page.getByRole('textbox').first().fill(account.email);
  await page.getByRole('textbox').nth(1).fill(account.password);
  await button(page, 'Войти').tap();
  await page.getByRole('tab', { name: 'Гараж' }).tap();
  await button(page, 'Создать запись').tap();
  await expect(field(page)).toHaveValue('Рецепт пирога с вишней');
});

test('a cleared text can still be taken back after the composer and the app were closed', async ({
  page,
}) => {
  await openTab(page, 'Гараж');
  await button(page, 'Создать запись').tap();
  await field(page).fill('Рецепт пирога');
  await button(page, 'Очистить').tap();
  await expect(field(page)).toHaveValue('');
  await button(page, 'Назад').tap();
  await expect(field(page)).toBeHidden();

  await openTab(page, 'Гараж');
  await button(page, 'Создать запись').tap();
  await button(page, 'Вернуть').tap();
  await expect(field(page)).toHaveValue('Рецепт пирога');
  await button(page, 'Сохранить и закрыть').tap();
  await expect(page.getByText('Новость добавлена в гараж')).toBeVisible();
  await expect(page.getByText('Новость добавлена в гараж')).toBeHidden();
  await button(page, 'Создать запись').tap();
  await expect(field(page)).toHaveValue('');
  await expect(button(page, 'Вернуть')).toBeHidden();
});
