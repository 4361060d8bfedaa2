/*
 * Changes the text of a post in the garage and checks that its community and status stay the same.
 * A colleague's edit of the same post can come in between.
 */
import { expect } from '@playwright/test';
import { TOWN } from '../../../../service/demo/communities';
import { garage, onePost, postPath } from '../../accountContent';
import type { Journey } from '../../Journey';

export const text = 'Афиша на субботу';

export const journey: Journey = {
  data: () => onePost('Афиша'),
  open: async (user) => {
    await user.press('Гараж');
    await user.unfold('Без таймера');
    await user.press(/^Город у моря .*таймер/);
    await user.write('Текст поста', text);
  },
  press: (user) => user.press('Сохранить и закрыть'),
  // The open editor could show the text too, so its field must be gone before the text counts as
  // saved.
  done: async (user) => !(await user.page.getByLabel('Текст поста').isVisible()) && user.sees(text),
  truth: async ({ account }) => expect(await garage(account)).toEqual([[text, TOWN, 'pending']]),
  others: {
    'a colleague edits it': ({ account }) => account.request('PATCH', postPath, { text: 'Чужое' }),
  },
};
