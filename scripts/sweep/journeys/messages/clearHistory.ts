/*
 * Clears a chat's history from the inbox, through its menu and a confirmation.
 */
import { expect } from '@playwright/test';
import { openInbox, textsInChat } from '../../chats';
import type { Journey } from '../../Journey';

export const journey: Journey = {
  open: openInbox,
  press: async (user) => {
    await user.press('Действия с диалогом: Артём Никитин');
    await user.press('Очистить историю');
    await user.press('Очистить');
  },
  // The other chat must be visible, so a blank page doesn't pass for a cleared one.
  done: async (user) => !(await user.sees('Артём Никитин')) && user.sees('Дмитрий Волков'),
  truth: async ({ account }) => expect(await textsInChat(account, 0)).toEqual([]),
};
