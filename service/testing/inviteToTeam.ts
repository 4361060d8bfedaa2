/*
 * Builds a team through the service's own HTTP interface: a second account owns a workspace, and
 * the given test account is invited to it. inviteToTeam goes from owner to workspace to
 * communities to invitation, since these requests need ids that earlier replies gave. It hands
 * back actions for the owner, which share that workspace's path and list of communities. joinTeam
 * runs it first and then answers the invitation as the editor.
 */
import type { TeamCommunity, TeamInvitation, TeamMember, TeamWorkspace } from '@/records/team';
import { KITCHEN, TOWN } from '../demo/communities';
import { connectedAccount } from '../demo/connectedAccount';
import { type TestAccount, testAccount } from './testAccount';

/** Somebody else's team "Редакция" has two communities, and invites this account to some of them. */
export async function inviteToTeam(editor: TestAccount, groups: number[]) {
  const owner = await testAccount(editor.serviceUrl, { data: connectedAccount() });
  const team = { name: 'Редакция' };
  const { id } = await owner.request<TeamWorkspace>('POST', '/team/workspaces', team);
  const path = `/team/workspaces/${id}`;
  const connect = (vk_group_id: number, name: string) =>
    owner.request<TeamCommunity>('POST', `${path}/communities`, { vk_group_id, name });
  // The awaits in this array run one after the other, so the second community is connected after
  // the first has its reply.
  const communities = [await connect(TOWN, 'Город у моря'), await connect(KITCHEN, 'Тёплая кухня')];
  // Turns VK numbers into the service's own community ids. The result follows the order of
  // `communities`, not of `wanted`, and a number that was not connected adds nothing: [KITCHEN,
  // TOWN] gives the id of TOWN first.
  const getIds = (wanted: number[]) =>
    communities.filter((each) => wanted.includes(each.vk_group_id)).map((each) => each.id);

  const community_ids = getIds(groups);
  await owner.request('POST', `${path}/invitations`, { email: editor.email, community_ids });

  const findInvitation = async () =>
    (await owner.request<TeamInvitation[]>('GET', `${path}/invitations`))[0];
  // Asks for the members at each call, because the invitation is made before its member's id is
  // known here. Without an editor in the list, the path ends in "undefined".
  const getMemberPath = async () => {
    const members = await owner.request<TeamMember[]>('GET', `${path}/members`);
    return `${path}/members/${members.find(({ role }) => role === 'editor')?.id}`;
  };
  return {
    withdraw: async () =>
      owner.request('DELETE', `${path}/invitations/${(await findInvitation())?.id}`),
    /** Leaves the editor only these communities. */
    narrow: async (wanted: number[]) =>
      owner.request('PATCH', await getMemberPath(), { community_ids: getIds(wanted) }),
    remove: async () => owner.request('DELETE', await getMemberPath()),
  };
}

export const confirmEmail = (account: TestAccount) =>
  account.request('POST', '/team/email/confirm', { code: '123456' });

export async function joinTeam(editor: TestAccount, groups: number[]) {
  const owner = await inviteToTeam(editor, groups);
  await confirmEmail(editor);
  const received = await editor.request<TeamInvitation[]>('GET', '/team/invitations');
  // The first invitation still pending is taken, so those in another state are passed over.
  const invitation = received.find(({ state }) => state === 'pending');
  await editor.request('POST', `/team/invitations/${invitation?.id}/accept`);
  return owner;
}
