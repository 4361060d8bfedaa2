/*
 * Pastes two links to posts of one community and publishes them together, then checks that both
 * texts stand on the source's wall and on the active community's.
 */
import { expect } from '@playwright/test';
import { KITCHEN, TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { wallPost } from '../../../service/demo/wallPost';
import { walls } from '../held';
import type { Journey } from '../Journey';

const FIELD = 'Ссылка на пост VK или Telegram';
const texts = ['Пирог с черникой', 'Борщ с фасолью'];

/** Several links sent together. */
export const journey: Journey = {
  data: () => ({
    ...connectedAccount(),
    vk: {
      posts: texts.map((text, index) => wallPost({ id: index + 1, owner_id: -KITCHEN, text })),
    },
  }),
  open: async (user) => {
    // After a restart nothing is typed again: the links must have been kept.
    if (user.isBack) return user.findsTheApp();
    for (const [index] of texts.entries()) {
      // The ids 1 and 2 match those given to the posts in data.
      await user.type(FIELD, `https://vk.com/wall-${KITCHEN}_${index + 1}`);
    }
  },
  press: (user) => user.press(/^Разместить все|^В VK$/),
  done: async (user) => {
    const fields = user.page.getByPlaceholder(FIELD);
    // The count comes first, since inputValue throws when several fields match. One empty field
    // means that the links have left the form.
    return (await fields.count()) === 1 && (await fields.inputValue()) === '';
  },
  truth: async ({ account }) => {
    for (const text of texts) expect(await walls(account, text)).toEqual([KITCHEN, TOWN]);
  },
};
