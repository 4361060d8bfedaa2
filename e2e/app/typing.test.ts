/*
 * Types into text fields all over the app on a slowed processor and checks that no letter is lost
 * or misplaced. Each row of `places` gives a tab, the buttons to press from there and the fields
 * then on screen, and becomes one test. Corrections in the middle of the text are part of it, so
 * the caret has to keep its place too.
 */
import { connectedAccount } from '../../service/demo/connectedAccount';
import { expect, test } from '../fixtures';
import { button, openTab } from '../user';

test.use({ data: connectedAccount({ secretary_bot_enabled: true }) });

// A practised thumb, on a phone six times slower than this machine.
const LETTER_MS = 45;
const SLOWED = 6;

/** Where text fields stand: the tab, what leads to them from there, and their names. */
const places: [tab: string, presses: string[], fields: string[]][] = [
  ['Le', [], ['Ссылка на пост VK или Telegram', 'Текст заметки']],
  ['Гараж', ['Создать запись'], ['Текст поста']],
  ['Гараж', ['Создать запись', 'Опрос'], ['Вопрос', 'Вариант 1']],
  ['Гараж', ['Создать запись', 'Товар'], ['Название', 'Описание']],
  ['Гараж', ['Поиск'], ['Поиск по тексту']],
  ['Стена', ['Действия со стеной', 'Сообщения сообществу', 'Артём Никитин'], ['Сообщение...']],
  ['Стена', ['Действия со стеной', 'Комментарии', 'Ответить'], ['Ответ от имени группы']],
  ['Ещё', ['Аккаунт', 'Удалить аккаунт'], ['Пароль от RAZUDE']],
  ['Ещё', ['Сообщества VK', 'Добавить сообщество'], ['ID или ссылка VK', 'Название']],
  [
    'Ещё',
    ['Бот-секретарь', 'Тёплая кухня', '+ Своя кнопка', '+ Шаг', 'Кнопки-варианты'],
    ['Текст вопроса', 'Подпись варианта 1'],
  ],
];

for (const [tab, presses, fields] of places) {
  test(`every letter stays: ${[tab, ...presses, fields].join(', ')}`, async ({ page }) => {
    await openTab(page, tab);
    for (const name of presses) await button(page, name).filter({ visible: true }).first().tap();
    // The slowing goes through the DevTools protocol, which Playwright offers for Chromium only.
    const devtools = await page.context().newCDPSession(page);
    for (const name of fields) {
      const field = page.getByRole('textbox', { name }).filter({ visible: true }).first();
      await field.fill('');
      // Only the typing is slowed: the field is emptied before, and the rate is back at 1 before
      // the value is checked.
      await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWED });
      await field.pressSequentially('Скажите, что тутт', { delay: LETTER_MS });
      await field.press('Backspace');
      // One step left for each of the 7 characters of «что тут», the blank included. Backspace has
      // already taken the doubled «т», so the caret lands before «что», and «мне, » goes in there.
      for (const _ of 'что тут') await field.press('ArrowLeft');
      await field.pressSequentially('мне, ', { delay: LETTER_MS });
      await devtools.send('Emulation.setCPUThrottlingRate', { rate: 1 });
      await expect(field).toHaveValue('Скажите, мне, что тут');
    }
  });
}
