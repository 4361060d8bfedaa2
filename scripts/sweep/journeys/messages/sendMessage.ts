/*
 * Sends a message in a chat and checks that it arrived exactly once. The same isWritten test
 * decides after a restart whether to write again and, later, whether the sending is done.
 */
import { expect } from '@playwright/test';
import { isWritten, openChat, textsInChat, writeToTown } from '../../chats';
import type { Journey } from '../../Journey';

const text = 'Присылайте нам';

export const journey: Journey = {
  open: async (user) => {
    await openChat(user);
    // What has arrived after all is not offered again.
    if (!user.isBack || !(await isWritten(user, 'Сообщение...', text)))
      await user.write('Сообщение...', text);
  },
  press: (user) => user.press('Отправить сообщение'),
  done: (user) => isWritten(user, 'Сообщение...', text),
  truth: async ({ account }) => expect(await textsInChat(account)).toEqual([text]),
  others: {
    'the customer writes': writeToTown,
  },
};
