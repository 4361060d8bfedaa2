/*
 * Bans a user through the moderator's blacklist and then reads the ban list back from the account.
 * Finding the person belongs to open, so press holds nothing but the committing button.
 */
import { expect } from '@playwright/test';
import { FIRST_PERSON } from '../../../../service/demo/people';
import { getBanned, guardedTown, openGuard } from '../../guarded';
import type { Journey } from '../../Journey';

/** Bans somebody by a link to his page. */
export const journey: Journey = {
  data: guardedTown,
  open: async (user) => {
    await openGuard(user, 'Чёрный список');
    await user.press('Добавить в чёрный список');
    // The id is FIRST_PERSON + 2, and truth finds the same person as 2.
    await user.type('Ссылка на страницу ВКонтакте', `vk.com/id${FIRST_PERSON + 2}`);
    await user.press('Найти');
  },
  press: (user) => user.press('Заблокировать на неделю'),
  done: async (user) => user.heard(/Блокировка (на неделю|до \d.*): Марина Ковалёва/),
  truth: async ({ account }) => expect(await getBanned(account)).toEqual([2]),
};
