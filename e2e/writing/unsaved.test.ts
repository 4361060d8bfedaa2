/*
 * Checks that typed text survives leaving the composer, a restart and the end of a session. The
 * usual path is to type, let isKept see the draft, open the tab anew and expect the text in the
 * field. The last group runs one scenario over a table of four kinds of record: it edits a record,
 * deletes it through the service and looks for the typed text in the form for a new one.
 */
import type { Page } from '@playwright/test';
import { connectedAccount } from '../../service/demo/connectedAccount';
import type { TestAccount } from '../../service/testing/testAccount';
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
  // Opening the tab again stands for a new start of the app, so the draft has to be kept before
  // that; otherwise the test would race with its saving.
  await isKept(page, 'Открываем вер');
  await openTab(page, 'Гараж');
  await button(page, 'Создать запись').tap();
  await expect(field(page)).toHaveValue('Открываем вер');

  // A shared text arrives while the first is unfinished. «Остаться» keeps the first in the
  // composer, and the shared one waits until the first has been saved: the next new post then
  // opens with it.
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
  // A refused refresh and an expired access token together leave no way to renew the session, so
  // the save below ends at the sign-in form. The last words are typed after the token has expired.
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
  // Saving also ends the way back: the next post starts empty and without «Вернуть».
  await expect(field(page)).toHaveValue('');
  await expect(button(page, 'Вернуть')).toBeHidden();
});

test.describe('what was typed into a record that another device has deleted waits in a new one:', () => {
  // The kinds of record don't share one key for their name. With the same word under three keys,
  // one search for «Афиша» serves the whole table.
  const named = { name: 'Афиша', title: 'Афиша', label: 'Афиша' };
  test.use({
    data: {
      ...connectedAccount({ ai_custom_buttons: [{ ...named, prompt: 'Позови на каток' }] }),
      templates: [{ ...named, text: 'Куда сходить' }],
      shortcuts: [{ ...named, shortcut_type: 'open_url' }],
      parsers: [{ ...named, parser_type: 'vk_search', keyword: 'афиша' }],
    },
  });

  const openTool = (name: string) => async (page: Page) => {
    await openTab(page, 'Ещё');
    await button(page, 'Инструменты').last().tap();
    await button(page, name).tap();
  };
  const openParsers = async (page: Page) => {
    await openTab(page, 'Ещё');
    await page.getByRole('tab', { name: 'Парсеры' }).tap();
  };
  const deleteFrom = (path: string) => async (account: TestAccount) => {
    const reply = await account.request<{ id: string }[] & { items?: { id: string }[] }>(
      'GET',
      path,
    );
    // The list comes either bare or under items: [{ id }] is used as it is, { items: [{ id }] } is
    // unwrapped. The first record is deleted, which is enough because the data above holds one of
    // each kind.
    const [record] = reply.items ?? reply;
    await account.request('DELETE', `${path}/${record?.id}`);
  };
  // These buttons are part of the settings, so deleting the only one means storing an empty list.
  const deleteButton = (account: TestAccount) =>
    account.request('POST', '/settings', { ai_custom_buttons: [] });

  // A row holds the test's title, the way to the list, the label of the field to type in, the
  // deletion, and the buttons that lead to a new record, in the order of pressing.
  for (const [what, open, field, remove, add] of [
    ['a template', openTool('Шаблоны'), /^Текст/, deleteFrom('/templates'), ['Создать шаблон']],
    [
      'a shortcut',
      openTool('Быстрые ярлыки'),
      /^Название/,
      deleteFrom('/shortcuts'),
      ['Добавить ярлык', 'Ссылка'],
    ],
    [
      'an AI button',
      openTool('Кнопки под текстовым вводом'),
      /^Промт/,
      deleteButton,
      ['Создать кнопку'],
    ],
    ['a parser', openParsers, /^Ключевое слово/, deleteFrom('/parsers'), ['Добавить парсер']],
  ] as const) {
    test(what, async ({ page, account }) => {
      // Here field is the row's pattern and hides the function of that name above. The locator is
      // looked up at each use, so it finds the old record's form first and the new one's later.
      const typed = page.getByRole('textbox', { name: field });
      await open(page);
      await button(page, /^Афиша/)
        .first()
        .tap();
      await typed.fill('Каток и ярмарка');
      await isKept(page, 'Каток и ярмарка');
      await remove(account);
      await open(page);
      await expect(page.getByText(/Ваши правки ждут/)).toBeVisible();
      for (const press of add) await button(page, new RegExp(`^${press}`)).tap();
      await expect(typed).toHaveValue('Каток и ярмарка');
    });
  }
});
