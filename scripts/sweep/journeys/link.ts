import { expect } from '@playwright/test';
import { KITCHEN, TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { wallPost } from '../../../service/demo/wallPost';
import { walls } from '../held';
import type { Journey } from '../Journey';

const text = 'Что готовим на выходных?';

/** One link pasted on the first screen becomes one post of the active community. */
export const journey: Journey = {
  data: () => ({
    ...connectedAccount(),
    vk: { posts: [wallPost({ id: 7, owner_id: -KITCHEN, text })] },
  }),
  // What was typed must still be there after a restart.
  open: (user) =>
    user.isBack
      ? user.findsTheApp()
      : user.type('Ссылка на пост VK или Telegram', `https://vk.com/wall-${KITCHEN}_7`),
  press: (user) => user.press('В VK'),
  done: async (user) => user.heard('Опубликовано в VK'),
  truth: async ({ account }) => expect(await walls(account, text)).toEqual([KITCHEN, TOWN]),
};
