/*
 * Lifts a ban from the blacklist, starting from a town where a removed comment has left its author
 * banned. Truth wants the ban list empty.
 */
import { expect } from '@playwright/test';
import { getBanned, guardedTown, openGuard, removedComment } from '../../guarded';
import type { Journey } from '../../Journey';

export const journey: Journey = {
  data: () => guardedTown(removedComment),
  open: (user) => openGuard(user, 'Чёрный список'),
  press: async (user) => {
    await user.press('Разблокировать');
    // The confirmation bears the same label as the button before it.
    await user.press('Разблокировать');
  },
  done: async (user) => user.heard('Разблокирован'),
  truth: async ({ account }) => expect(await getBanned(account)).toEqual([]),
};
