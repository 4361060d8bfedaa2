/*
 * Joins a team by accepting an invitation. The account is prepared in before, with an invitation
 * for one community and a confirmed email, so the journey itself just opens the team screen and
 * accepts.
 */
import { expect } from '@playwright/test';
import type { TeamWorkspace } from '@/records/team';
import { TOWN } from '../../../../service/demo/communities';
import { confirmEmail, inviteToTeam } from '../../../../service/testing/testTeam';
import type { Journey } from '../../Journey';

export const journey: Journey = {
  before: async (account) => {
    await inviteToTeam(account, [TOWN]);
    await confirmEmail(account);
  },
  open: async (user) => {
    await user.press('Ещё');
    await user.press('Команда');
  },
  press: (user) => user.press('Принять'),
  done: async (user) => user.heard('Вы в команде «Редакция»'),
  truth: async ({ account }) => {
    const teams = await account.request<TeamWorkspace[]>('GET', '/team/workspaces');
    // One membership, and with the editor's role.
    expect(teams.map(({ name, role }) => [name, role])).toEqual([['Редакция', 'editor']]);
  },
};
