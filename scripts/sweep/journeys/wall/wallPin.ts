import { expect } from '@playwright/test';
import { TOWN } from '../../../../service/demo/communities';
import { findPostMenu, onWall } from '../../accountContent';
import type { Journey } from '../../Journey';

export const journey: Journey = {
  data: () => onWall('Афиша', 'Каток'),
  open: async (user) => {
    await user.press('Стена');
    await user.press(findPostMenu(user, 'Каток'));
  },
  press: (user) => user.press('Закрепить'),
  done: async (user) => user.heard('Запись закреплена'),
  truth: async ({ account }) =>
    expect((await account.wall(TOWN)).map(({ text, is_pinned }) => [text, is_pinned])).toEqual([
      ['Каток', 1],
      ['Афиша', undefined],
    ]),
};
