/*
 * Deletes a comment from the list of recent comments and checks that none remains under the post.
 */
import { expect } from '@playwright/test';
import { asked, saidUnder } from '../../accountContent';
import type { Journey } from '../../Journey';

export const journey: Journey = {
  data: () => asked('Купите слона'),
  open: async (user) => {
    await user.press('Стена');
    await user.press('Действия со стеной');
    await user.press('Комментарии');
  },
  press: async (user) => {
    // The button is found by the author's name; the next press confirms the deletion.
    await user.press('Удалить комментарий, Марина Ковалёва');
    await user.press('Удалить');
  },
  done: async (user) => user.heard('Комментарий удалён'),
  truth: async ({ account }) => expect(await saidUnder(account)).toEqual([]),
};
