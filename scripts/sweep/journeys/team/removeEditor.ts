import { expect } from '@playwright/test';
import type { TeamMember } from '@/records/team';
import type { Journey } from '../../Journey';
import { createOwnTeam, getTeamList, openOwnTeam } from '../../openOwnTeam';

/** Ends an editor's access to the owner's team. */
export const journey: Journey = {
  before: createOwnTeam,
  open: (user) => openOwnTeam(user, /Редактор\./),
  press: async (user) => {
    // After a failure the question is still open.
    if (!(await user.sees(/^Исключить из команды: /))) await user.press('Исключить из команды');
    await user.press('Исключить');
  },
  done: async (user) => (await user.sees('Пригласить редактора')) && !(await user.sees('Редактор')),
  truth: async ({ account }) => {
    const members = await getTeamList<TeamMember>(account, 'members');
    expect(members.filter(({ state }) => state === 'active')).toHaveLength(1);
  },
};
