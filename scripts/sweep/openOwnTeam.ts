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

/** The id of the account's only team. */
export const getTeamId = async (account: TestAccount) =>
  (await account.request<TeamWorkspace[]>('GET', '/team/workspaces'))[0]?.id;

/** What the service returns of that team, such as its "members". */
export const getTeamList = async <Item>(account: TestAccount, name: string) =>
  account.request<Item[]>('GET', `/team/workspaces/${await getTeamId(account)}/${name}`);

export const getTeamGroups = async (account: TestAccount) =>
  (await getTeamList<TeamCommunity>(account, 'communities')).map(({ name }) => name);
