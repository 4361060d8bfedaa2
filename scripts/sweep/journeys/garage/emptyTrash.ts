/*
 * Empties the trash and checks that the post still in the garage isn't touched.
 */
import { expect } from '@playwright/test';
import { inTown } from '../../../../e2e/garageTab';
import { TOWN } from '../../../../service/demo/communities';
import { garage, postPath, trash } from '../../accountContent';
import type { Journey } from '../../Journey';

export const journey: Journey = {
  data: () => inTown([{ post_text: 'Афиша' }, { post_text: 'Каток' }]),
  // Puts "Афиша" in the trash through the service, so the journey itself only has to empty it.
  before: (account) => account.request('DELETE', postPath),
  open: async (user) => {
    await user.press('Гараж');
    await user.press('Корзина гаража');
  },
  press: async (user) => {
    await user.press('Очистить');
    await user.press('Очистить');
  },
  done: (user) => user.sees('Корзина пуста'),
  truth: async ({ account }) => {
    expect(await trash(account)).toEqual([]);
    // "Каток" was never deleted, so it must still be waiting.
    expect(await garage(account)).toEqual([['Каток', TOWN, 'pending']]);
  },
};
