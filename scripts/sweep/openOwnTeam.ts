import type { TeamCommunity, TeamWorkspace } from '@/records/team';
import { TOWN } from '../../service/demo/communities';
import { type TestAccount, testAccount } from '../../service/testing/testAccount';
import { testTeam } from '../../service/testing/testTeam';
import type { User } from './User';

/** The account owns a team with one community and one editor, who works with it. */
export async function createOwnTeam(account: TestAccount) {
  await testTeam(account, await testAccount(account.serviceUrl), TOWN);
}

export async function openOwnTeam(user: User, ...pages: (string | RegExp)[]) {
  await user.press('Ещё');
  await user.press('Команда');
  await user.press('Редакция');
  for (const page of pages) await user.press(page);
}

/** What the service returns of the account's only team, such as its "members". */
export async function getTeamList<Item>(account: TestAccount, name: string): Promise<Item[]> {
  const [team] = await account.request<TeamWorkspace[]>('GET', '/team/workspaces');
  return account.request<Item[]>('GET', `/team/workspaces/${team?.id}/${name}`);
}

export const getTeamGroups = async (account: TestAccount) =>
  (await getTeamList<TeamCommunity>(account, 'communities')).map(({ name }) => name);
