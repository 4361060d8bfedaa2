/*
 * Writes a note on the home screen and saves it, then reads the notes back from the service. The
 * text must be stored exactly once.
 */
import { expect } from '@playwright/test';
import type { Page } from '@/records/base';
import type { Note } from '@/records/notes';
import type { Journey } from '../../Journey';
import { isNoteSaved } from '../../notes';

const text = 'Купить плёнку';

/** Jots something down. */
export const journey: Journey = {
  open: (user) => user.write('Текст заметки', text),
  press: (user) => user.press('Сохранить заметку'),
  done: ({ page }) => isNoteSaved(page, text),
  truth: async ({ account }) => {
    const { items } = await account.request<Page<Note>>('GET', '/notes');
    // The other device's note is left out, so the check holds whether or not it was written; two
    // saves would give the text twice and fail.
    expect(items.filter((note) => note.text !== 'Молоко').map((note) => note.text)).toEqual([text]);
  },
  others: {
    'another device writes one too': ({ account }) =>
      account.request('POST', '/notes', { text: 'Молоко' }),
  },
};
