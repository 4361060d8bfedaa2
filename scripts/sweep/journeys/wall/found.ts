import { expect } from '@playwright/test';
import { TOWN } from '../../../../service/demo/communities';
import { asked, garage } from '../../accountContent';
import type { Journey } from '../../Journey';

/** Imports a post from a VK page to the garage. */
export const journey: Journey = {
  data: () => asked('Когда открыто?'),
  open: async (user) => {
    await user.press('Стена');
    await user.press(/^Город у моря сегодня/);
  },
  press: (user) => user.press('В Гараж'),
  done: async (user) => user.heard('Добавлено в Гараж'),
  truth: async ({ account }) => expect(await garage(account)).toEqual([['Афиша', TOWN, 'pending']]),
};
