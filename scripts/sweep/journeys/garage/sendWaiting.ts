/*
 * Sends a waiting post at once and checks that it leaves the garage for the town's wall.
 */
import { expect } from '@playwright/test';
import { TOWN } from '../../../../service/demo/communities';
import { garage, onePost, postPath, walls } from '../../accountContent';
import type { Journey } from '../../Journey';

const text = 'Субботник в парке';

export const journey: Journey = {
  data: () => onePost(text),
  open: async (user) => {
    await user.press('Гараж');
    await user.unfold('Без таймера');
  },
  press: async (user) => {
    await user.press('Отправить');
    await user.press('Отправить');
  },
  done: async (user) => user.heard('Пост размещён в: Город у моря'),
  truth: async ({ account }) => {
    // One entry exactly: if another device sends the post at the same moment, it must still be
    // published only once.
    expect(await walls(account, text)).toEqual([TOWN]);
    expect(await garage(account)).toEqual([]);
  },
  others: {
    'another device sends it': ({ account }) => account.request('POST', `${postPath}/send-now`),
  },
};
