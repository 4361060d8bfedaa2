/*
 * Deletes the only post in the garage and checks that it moves to the trash.
 */
import { expect } from '@playwright/test';
import { garage, onePost, postPath, trash } from '../../accountContent';
import type { Journey } from '../../Journey';

export const journey: Journey = {
  data: () => onePost('Афиша'),
  open: async (user) => {
    await user.press('Гараж');
    await user.unfold('Без таймера');
  },
  press: (user) => user.press('Удалить'),
  done: async (user) => user.heard('Запись перемещена в корзину'),
  truth: async ({ account }) => {
    expect(await garage(account)).toEqual([]);
    // Exactly one entry, also when another device deletes the same post.
    expect(await trash(account)).toEqual(['Афиша']);
  },
  others: {
    'another device deletes it': ({ account }) => account.request('DELETE', postPath),
  },
};
