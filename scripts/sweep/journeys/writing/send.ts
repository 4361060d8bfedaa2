import { expect } from '@playwright/test';
import { TOWN } from '../../../../service/demo/communities';
import { garage, walls } from '../../accountContent';
import type { Journey } from '../../Journey';
import { switchesCommunity } from '../../otherPhones';

const text = 'Открываем веранду';

export const journey: Journey = {
  open: async (user) => {
    await user.press('Гараж');
    await user.press('Создать запись');
    await user.write('Текст поста', text);
  },
  press: async (user) => {
    await user.press('В VK');
    await user.press('Отправить');
  },
  done: async (user) => user.heard('Новость отправлена в VK'),
  truth: async ({ account }) => {
    expect(await walls(account, text)).toEqual([TOWN]);
    expect(await garage(account)).toEqual([]);
  },
  others: switchesCommunity,
};
