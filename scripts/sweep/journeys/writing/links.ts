import { expect } from '@playwright/test';
import { KITCHEN, TOWN } from '../../../../service/demo/communities';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import { wallPost } from '../../../../service/vk/wallRecords';
import { walls } from '../../accountContent';
import type { Journey } from '../../Journey';
import { switchesCommunity } from '../../otherPhones';
import type { User } from '../../User';

const FIELD = 'Ссылка на пост VK или Telegram';
const typed = new WeakMap<User, number>();
const texts = ['Пирог с черникой', 'Борщ с фасолью'];

/** Publishes several links at once. */
export const journey: Journey = {
  data: () => ({
    ...connectedAccount(),
    vk: {
      posts: texts.map((text, index) => wallPost({ id: index + 1, owner_id: -KITCHEN, text })),
    },
  }),
  open: async (user) => {
    const count = typed.get(user) ?? 0;
    if (count === texts.length) return user.findsTheApp();
    // A new field appears after each link.
    for (let number = count + 1; number <= texts.length; number++) {
      await user.type(FIELD, `https://vk.com/wall-${KITCHEN}_${number}`);
      typed.set(user, number);
    }
  },
  press: (user) => user.press(/^Разместить все|^В VK/),
  done: async (user) => {
    // Read together: after a restart the stored links can come back at any moment.
    const fields = await user.page
      .getByPlaceholder(FIELD)
      .evaluateAll((all) => all.map((field) => (field as HTMLTextAreaElement).value));
    return fields.length === 1 && fields[0] === '';
  },
  truth: async ({ account }) => {
    for (const text of texts) expect(await walls(account, text)).toEqual([KITCHEN, TOWN]);
  },
  others: switchesCommunity,
};
