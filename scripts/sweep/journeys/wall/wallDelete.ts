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
  press: async (user) => {
    await user.press('Удалить');
    await user.press('Удалить');
  },
  done: async (user) => user.heard('Запись удалена'),
  truth: async ({ account }) =>
    expect((await account.wall(TOWN)).map(({ text }) => text)).toEqual(['Афиша']),
  others: {
    'a colleague deletes it': ({ account }) =>
      account.vk('wall.delete', { owner_id: -TOWN, post_id: 2 }),
  },
};
