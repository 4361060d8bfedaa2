import type { GarageItem } from '@/records/posts/garage';
import type { TeamCommunity } from '@/records/team';
import { TOWN } from '../../service/demo/communities';
import type { TestAccount } from '../../service/testing/testAccount';
import { joinTeam } from '../../service/testing/testTeam';
import { getTeamId, getTeamList } from './openOwnTeam';

async function findGarage(account: TestAccount) {
  const [community] = await getTeamList<TeamCommunity>(account, 'communities');
  return `/shared-garage/${await getTeamId(account)}/${community?.id}/items`;
}

/** Makes the account an editor of a team whose garage holds one post. */
export async function joinTeamWithPost(account: TestAccount, text: string) {
  await joinTeam(account, [TOWN]);
  await account.request('POST', await findGarage(account), { text });
}

/** The team's posts, the newest first. */
export async function getTeamPosts(account: TestAccount) {
  const path = await findGarage(account);
  return (await account.request<{ items: GarageItem[] }>('GET', path)).items;
}

/** Somebody else changes the only post. */
export async function changeTeamPost(account: TestAccount, text: string) {
  const [post] = await getTeamPosts(account);
  const path = `${await findGarage(account)}/${post?.id}?if_rev=${post?.edit_rev}`;
  await account.request('PATCH', path, { text });
}
