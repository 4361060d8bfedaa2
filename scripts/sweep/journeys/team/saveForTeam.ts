import { expect } from '@playwright/test';
import type { GarageItem } from '@/records/posts/garage';
import type { TeamCommunity, TeamWorkspace } from '@/records/team';
import { TOWN } from '../../../../service/demo/communities';
import { joinTeam } from '../../../../service/testing/inviteToTeam';
import type { TestAccount } from '../../../../service/testing/testAccount';
import type { Journey } from '../../Journey';

const text = 'Ярмарка в субботу';

async function findGarage(account: TestAccount) {
  const [team] = await account.request<TeamWorkspace[]>('GET', '/team/workspaces');
  const path = `/team/workspaces/${team?.id}/communities`;
  const [community] = await account.request<TeamCommunity[]>('GET', path);
  return `/shared-garage/${team?.id}/${community?.id}/items`;
}

export const journey: Journey = {
  // An editor without communities of his own, whose garage is the team's.
  data: () => ({}),
  before: async (account) => {
    await joinTeam(account, [TOWN]);
    // A post that looks the same must not pass for the new one.
    await account.request('POST', await findGarage(account), { text });
  },
  open: async (user) => {
    await user.press('Гараж');
    await user.press('Создать запись');
    await user.write('Текст поста', text);
  },
  press: (user) => user.press('Сохранить и закрыть'),
  done: async (user) => user.heard('Новость добавлена в гараж'),
  truth: async ({ account }) => {
    const path = await findGarage(account);
    const { items } = await account.request<{ items: GarageItem[] }>('GET', path);
    expect(items.map(({ post_text }) => post_text)).toEqual([text, text]);
  },
};
