import { expect } from '@playwright/test';
import { TOWN } from '../../../../service/demo/communities';
import { findPostMenu, onWall } from '../../accountContent';
import type { Journey } from '../../Journey';

export const journey: Journey = {
  data: () => onWall('Афиша', 'Коток'),
  open: async (user) => {
    await user.press('Стена');
    await user.press(findPostMenu(user, 'Коток'));
    await user.press('Редактировать');
    await user.write('Текст поста', 'Каток');
  },
  press: (user) => user.press('Сохранить'),
  done: async (user) => user.heard('Запись обновлена'),
  truth: async ({ account }) =>
    expect((await account.wall(TOWN)).map(({ text }) => text).sort()).toEqual(['Афиша', 'Каток']),
};
