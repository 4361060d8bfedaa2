import { expect } from '@playwright/test';
import type { Page } from '@/records/base';
import type { Note } from '@/records/notes';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import type { Journey } from '../../Journey';

const text = 'Реклама посуды: среда, 1500 ₽';

/** Changes a note. */
export const journey: Journey = {
  data: () => ({ ...connectedAccount(), notes: [{ text: 'Реклама посуды' }] }),
  open: async (user) => {
    const field = user.page.getByLabel('Текст заметки');
    await user.findsTheApp('Меню заметки');
    if ((await field.inputValue()) !== text) {
      await user.press('Меню заметки');
      await user.press('Редактировать');
    }
    await user.type('Текст заметки', text);
  },
  press: (user) => user.press('Сохранить заметку'),
  done: async ({ page }) =>
    (await page
      .getByRole('button', { name: `Заметка: ${text}` })
      .first()
      .isVisible()) && (await page.getByLabel('Текст заметки').inputValue()) === '',
  truth: async ({ account }) => {
    const { items } = await account.request<Page<Note>>('GET', '/notes');
    expect(items.map((note) => note.text)).toEqual([text]);
  },
};
