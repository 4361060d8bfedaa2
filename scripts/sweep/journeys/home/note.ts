import { expect } from '@playwright/test';
import type { Page } from '@/records/base';
import type { Note } from '@/records/notes';
import type { Journey } from '../../Journey';

const text = 'Купить плёнку';

/** Jots something down. */
export const journey: Journey = {
  open: (user) => user.write('Текст заметки', text),
  press: (user) => user.press('Сохранить заметку'),
  done: async ({ page }) =>
    (await page
      .getByRole('button', { name: `Заметка: ${text}` })
      .first()
      .isVisible()) &&
    (await page
      .getByLabel('Текст заметки')
      .inputValue({ timeout: 500 })
      .catch(() => '…')) === '',
  truth: async ({ account }) => {
    const { items } = await account.request<Page<Note>>('GET', '/notes');
    expect(items.filter((note) => note.text !== 'Молоко').map((note) => note.text)).toEqual([text]);
  },
  others: {
    'another device writes one too': ({ account }) =>
      account.request('POST', '/notes', { text: 'Молоко' }),
  },
};
