/*
 * Creates a team from the team screen and checks that the account has exactly one.
 */
import { expect } from '@playwright/test';
import type { TeamWorkspace } from '@/records/team';
import type { Journey } from '../../Journey';

export const journey: Journey = {
  open: async (user) => {
    await user.press('Ещё');
    await user.press('Команда');
    await user.write('Название, например «Редакция»', 'Афиша');
  },
  press: (user) => user.press('Создать команду'),
  // The name alone doesn't suffice: the notice shown before a team exists must be gone too.
  done: async (user) =>
    (await user.sees('Афиша')) && !(await user.sees('Ваши личные записи останутся личными')),
  truth: async ({ account }) => {
    const teams = await account.request<TeamWorkspace[]>('GET', '/team/workspaces');
    expect(teams.map(({ name }) => name)).toEqual(['Афиша']);
  },
};
