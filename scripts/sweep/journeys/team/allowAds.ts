import { expect } from '@playwright/test';
import type { TeamWorkspace } from '@/records/team';
import type { TestAccount } from '../../../../service/testing/testAccount';
import type { Journey } from '../../Journey';
import { createOwnTeam, openOwnTeam } from '../../openOwnTeam';

/** The owner lets his editors work on advertising posts. */
export const journey: Journey = {
  before: createOwnTeam,
  open: (user) => openOwnTeam(user),
  press: async (user) => {
    // While nobody knows whether it was set, the switch is on, and pressing it asks for that again.
    const checked = user.isBack ? false : undefined;
    const name = 'Редакторы могут вести рекламные записи';
    await user.press(user.page.getByRole('switch', { name, checked }));
  },
  done: ({ account }) => isAllowed(account),
  truth: async ({ account }) => expect(await isAllowed(account)).toBe(true),
};

async function isAllowed(account: TestAccount) {
  const [team] = await account.request<TeamWorkspace[]>('GET', '/team/workspaces');
  return team?.editors_ads === true;
}
