/*
 * Leaves a team that the account joined beforehand as an invited member.
 */
import { expect } from '@playwright/test';
import { TOWN } from '../../../../service/demo/communities';
import { joinTeam } from '../../../../service/testing/testTeam';
import type { Journey } from '../../Journey';

export const journey: Journey = {
  before: (account) => joinTeam(account, [TOWN]),
  open: async (user) => {
    await user.press('Ещё');
    await user.press('Команда');
    await user.press('Редакция');
  },
  // The first press asks, the second confirms.
  press: async (user) => {
    await user.press('Выйти из команды');
    await user.press('Выйти');
  },
  done: (user) => user.sees('Ваш доступ к команде изменился'),
  // The list of teams must be empty, since the joined team was the sole one.
  truth: async ({ account }) =>
    expect(await account.request('GET', '/team/workspaces')).toEqual([]),
};
