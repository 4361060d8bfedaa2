import { expect } from '@playwright/test';
import type { Page } from '@/records/base';
import type { Note } from '@/records/notes';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import type { Journey } from '../../Journey';
import { isNoteSaved } from '../../notes';
import type { User } from '../../User';

const text = 'Реклама посуды: среда, 1500 ₽';

/** The users who have begun the edit: after a restart it is in the field again, and needn't be opened. */
const begun = new WeakSet<User>();

/** Changes a note. */
export const journey: Journey = {
  data: () => ({ ...connectedAccount(), notes: [{ text: 'Реклама посуды' }] }),
  open: async (user) => {
    if (!begun.has(user)) {
      await user.press('Меню заметки');
      await user.press('Редактировать');
    }
    await user.write('Текст заметки', text);
    begun.add(user);
  },
  press: (user) => user.press('Сохранить заметку'),
  done: ({ page }) => isNoteSaved(page, text),
  truth: async ({ account }) => {
    const { items } = await account.request<Page<Note>>('GET', '/notes');
    expect(items.map((note) => note.text)).toEqual([text]);
  },
};
