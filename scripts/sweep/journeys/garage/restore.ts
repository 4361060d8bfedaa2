/*
 * Brings a post back from the trash and checks that it is in the garage again and no longer in the
 * trash.
 */
import { expect } from '@playwright/test';
import { TOWN } from '../../../../service/demo/communities';
import { garage, onePost, postPath, trash } from '../../accountContent';
import type { Journey } from '../../Journey';

export const journey: Journey = {
  data: () => onePost('Афиша'),
  // The post is deleted through the service, so the trash has something to restore.
  before: (account) => account.request('DELETE', postPath),
  open: async (user) => {
    await user.press('Гараж');
    await user.press('Корзина гаража');
  },
  press: async (user) => {
    await user.press('Вернуть');
    await user.press('Восстановить');
  },
  done: (user) => user.sees('Корзина пуста'),
  truth: async ({ account }) => {
    // It returns with its text, community and waiting status.
    expect(await garage(account)).toEqual([['Афиша', TOWN, 'pending']]);
    expect(await trash(account)).toEqual([]);
  },
};
