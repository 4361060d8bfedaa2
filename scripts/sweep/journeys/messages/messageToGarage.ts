import { setTimeout as sleep } from 'node:timers/promises';
import { expect } from '@playwright/test';
import { TOWN } from '../../../../service/demo/communities';
import { garage } from '../../accountContent';
import { openChat } from '../../chats';
import type { Journey } from '../../Journey';
import type { User } from '../../User';

/** Counts messages from before a restart too: a user who has read one doesn't press again, which would add a second post. */
const isTold = ({ said }: User) => said.some((text) => text.includes('Добавлено в Гараж'));

export const journey: Journey = {
  open: async (user) => {
    await openChat(user);
    // The chat is marked read by itself, which is no part of the press.
    const isRead = async () => (await user.account.vkLog('messages.markAsRead')).length > 0;
    for (let tries = 0; tries < 20 && !(await isRead()); tries++) await sleep(150);
  },
  press: async (user) => {
    if (isTold(user)) return;
    await user.press('Действия с сообщением');
    await user.press('В Гараж');
  },
  done: async (user) => isTold(user),
  truth: async ({ account }) =>
    expect(await garage(account)).toEqual([
      ['Есть фото вчерашнего салюта, кому прислать?', TOWN, 'pending'],
    ]),
};
