import { expect } from '@playwright/test';
import { KITCHEN, TOWN } from '../../../../service/demo/communities';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import { wallPost } from '../../../../service/vk/wallRecords';
import { walls } from '../../accountContent';
import type { Journey } from '../../Journey';
import { switchesCommunity } from '../../otherPhones';
import type { User } from '../../User';

const FIELD = 'Ссылка на пост VK или Telegram';
const typed = new WeakSet<User>();
const text = 'Что готовим на выходных?';

/** Publishes a link that is typed on the home screen: one link must become exactly one post. */
export const journey: Journey = {
  data: () => ({
    ...connectedAccount(),
    vk: { posts: [wallPost({ id: 7, owner_id: -KITCHEN, text })] },
  }),
  open: async (user) => {
    // What was typed must still be there after a restart.
    if (typed.has(user)) return user.findsTheApp();
    const field = user.page.getByPlaceholder(FIELD).first();
    // Types again if the session ends while the user is typing.
    while (!(await field.inputValue({ timeout: 300 }).catch(() => ''))) {
      await user.type(FIELD, `https://vk.com/wall-${KITCHEN}_7`);
    }
    typed.add(user);
  },
  press: (user) => user.press('В VK'),
  done: async (user) => user.heard('Опубликовано в VK'),
  truth: async ({ account }) => expect(await walls(account, text)).toEqual([KITCHEN, TOWN]),
  others: switchesCommunity,
};
