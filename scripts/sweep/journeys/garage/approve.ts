/*
 * Publishes a suggested post from the garage and checks that it reaches the community's wall once.
 * The queue holds only the town's suggested posts, and the text of the first is used to find it on
 * the walls. A colleague may approve the same post, which must not publish it a second time.
 */
import { expect } from '@playwright/test';
import { TOWN } from '../../../../service/demo/communities';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import { demoQueue } from '../../../../service/demo/garage';
import { walls } from '../../accountContent';
import type { Journey } from '../../Journey';

/**
 * Filters a new demo queue on each call: once for the text below, and again whenever data is
 * built.
 */
const suggested = () =>
  demoQueue().filter(({ source, group_id }) => source === 'suggested' && group_id === String(TOWN));
const text = suggested()[0]?.text ?? '';

export const journey: Journey = {
  data: () => ({ ...connectedAccount(), vkQueue: suggested() }),
  open: async (user) => {
    await user.press('Гараж');
    await user.unfold('Предложенные');
  },
  // The same label has to be pressed twice to publish.
  press: async (user) => {
    await user.press('Одобрить');
    await user.press('Одобрить');
  },
  done: async (user) => user.heard('Пост одобрен и опубликован'),
  truth: async ({ account }) => {
    // A second publication would add another entry to this list.
    expect(await walls(account, text)).toEqual([TOWN]);
    expect(await account.request('GET', '/vk/suggested')).toEqual([]);
  },
  others: {
    'a colleague approves it': async ({ account }) => {
      const [post] = await account.request<{ owner_id: number; vk_id: number }[]>(
        'GET',
        '/vk/suggested',
      );
      // If the list is already empty, the post has been dealt with and there is nothing to
      // approve.
      if (post) await account.request('POST', `/vk/${post.owner_id}/${post.vk_id}/approve`, {});
    },
  },
};
