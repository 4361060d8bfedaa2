/*
 * Sends a message whose words equal one already in the order's chat, so a new message has to be
 * told from the old one by counting.
 */
import { expect } from '@playwright/test';
import { isWritten } from '../../chats';
import type { Journey } from '../../Journey';
import { openStore, textsOfOrder, withOrder } from '../../orders';

const text = 'Здравствуйте!';

/** The customer writes what stands in the chat from before. */
export const journey: Journey = {
  data: withOrder({ client: [{ sender: 'client', text }] }),
  open: async (user) => {
    await openStore(user);
    await user.press('Открыть переписку: Рынок');
    // Two texts mean the earlier message plus the new one, so nothing is left to write.
    const isThere = (await textsOfOrder(user)).length === 2;
    if (!user.isBack || !isThere) await user.write('Сообщение…', text);
  },
  press: (user) => user.press('Отправить сообщение'),
  done: async (user) =>
    (await isWritten(user, 'Сообщение…', text)) && (await user.page.getByText(text).count()) === 2,
  truth: async (user) => expect(await textsOfOrder(user)).toEqual([text, text]),
};
