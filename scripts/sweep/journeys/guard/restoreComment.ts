/*
 * Starts from a town where a comment has already been removed, and restores it from the
 * moderator's journal. Success means the comment is back, its author is not banned and the journal
 * holds a single restored entry.
 */
import { expect } from '@playwright/test';
import { saidUnder } from '../../accountContent';
import { getBanned, getJournal, guardedTown, openGuard, removedComment } from '../../guarded';
import type { Journey } from '../../Journey';

/** Brings a comment back that was removed wrongly. */
export const journey: Journey = {
  data: () => guardedTown(removedComment),
  open: (user) => openGuard(user, 'Журнал'),
  press: async (user) => {
    await user.press('Восстановить');
    await user.press('Вернуть');
  },
  done: async (user) => user.heard('Комментарий восстановлен'),
  truth: async ({ account }) => {
    // Entries are pairs of author and text; just the texts are compared, in order.
    const said = (await saidUnder(account)).map(([, text]) => text);
    expect(said).toEqual(['Купите слона', 'Когда ярмарка?']);
    expect(await getBanned(account)).toEqual([]);
    expect(await getJournal(account)).toEqual(['restored']);
  },
};
