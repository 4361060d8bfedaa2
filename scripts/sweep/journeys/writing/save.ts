import { expect } from '@playwright/test';
import { TOWN } from '../../../../service/demo/communities';
import { garage } from '../../accountContent';
import type { Journey } from '../../Journey';
import { switchesCommunity } from '../../otherPhones';

export const text = 'Ярмарка в субботу';

export const journey: Journey = {
  open: async (user) => {
    await user.press('Гараж');
    await user.press('Создать запись');
    await user.write('Текст поста', text);
  },
  press: (user) => user.press('Сохранить и закрыть'),
  done: async (user) => user.heard('Новость добавлена в гараж'),
  truth: async ({ account }) => expect(await garage(account)).toEqual([[text, TOWN, 'pending']]),
  others: switchesCommunity,
};
