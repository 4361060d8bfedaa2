/*
 * Writes to the autopilot in the secret channel of an order, apart from the chat with the
 * customer.
 */
import { expect } from '@playwright/test';
import { isWritten } from '../../chats';
import type { Journey } from '../../Journey';
import { openOrderAsStaff, textsOfOrder, withOrder } from '../../orders';

const field = 'Указание Claude…';
const text = 'Скидку не обещай';

/** An instruction to the autopilot, which the customer must never read. */
export const journey: Journey = {
  data: withOrder({}),
  open: async (user) => {
    await openOrderAsStaff(user);
    await user.press('Тайно (я↔Claude)');
    // After a restart the text is written again only if it hasn't arrived.
    if (!user.isBack || !(await isWritten(user, field, text))) await user.write(field, text);
  },
  press: (user) => user.press('Отправить сообщение'),
  done: (user) => isWritten(user, field, text),
  // The instruction must be in the control channel once, and the other channel must be empty.
  truth: async (user) =>
    expect([await textsOfOrder(user, 'control'), await textsOfOrder(user)]).toEqual([[text], []]),
};
