/*
 * Removes a comment and bans its author in one step, started from the post's comments on the wall.
 * The term of the ban is chosen in open, so press commits deletion and ban together.
 */
import { expect } from '@playwright/test';
import { saidUnder } from '../../accountContent';
import { getBanned, getJournal, guardedTown } from '../../guarded';
import type { Journey } from '../../Journey';

/** Deletes a comment below its post and bans its author with it. */
export const journey: Journey = {
  data: guardedTown,
  open: async (user) => {
    await user.press('Стена');
    await user.press(/^Комментарии: \d+, .*Афиша/);
    await user.press('Удалить комментарий, Марина Ковалёва');
    await user.press('неделя');
  },
  press: (user) => user.press('Удалить и заблокировать на неделю'),
  done: async (user) => user.heard(/Комментарий удалён, автор заблокирован (на неделю|до \d)/),
  truth: async ({ account }) => {
    // Three results must agree: no comment left, the author banned once, and one journal entry
    // that covers both. A deletion without the ban, or a second entry, fails here.
    expect(await saidUnder(account)).toEqual([]);
    expect(await getBanned(account)).toEqual([2]);
    expect(await getJournal(account)).toEqual(['deleted_banned']);
  },
};
