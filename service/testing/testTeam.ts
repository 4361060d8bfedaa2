/*
 * Prepares shared workspaces for tests, with requests made as the owner and as the editor.
 * createTeam does the owner's part: workspace, then communities, then the invitation, with ids
 * from earlier replies feeding the later requests. acceptInvitation does the editor's part and
 * needs that invitation to be there. testTeam works with an owner that the test supplies, while
 * inviteToTeam signs up a new one and stops before the acceptance, which joinTeam adds. The object
 * they return keeps the owner's later actions, bound to the same path and communities.
 */
import type { TeamCommunity, TeamInvitation, TeamMember, TeamWorkspace } from '@/records/team';
import { KITCHEN, TOWN } from '../demo/communities';
import { connectedAccount } from '../demo/connectedAccount';
import { type TestAccount, testAccount } from './testAccount';

/** The owner makes the team "Редакция" with these communities, and invites an editor to some of them. */
async function createTeam(owner: TestAccount, editor: TestAccount, all: number[], open: number[]) {
  const workspace = await owner.request<TeamWorkspace>('POST', '/team/workspaces', {
    name: 'Редакция',
  });
  const path = `/team/workspaces/${workspace.id}`;
  // The whole record found here becomes the body of the connecting request, so each number in
  // `all` has to be among the communities that the service offers this owner.
  const available = await owner.request<TeamCommunity[]>('GET', `${path}/available-communities`);
  const communities: TeamCommunity[] = [];
  // Connecting them one at a time keeps `communities` in the order of `all`, on which testTeam
  // relies when it takes the first.
  for (const group of all) {
    const chosen = available.find(({ vk_group_id }) => vk_group_id === group);
    communities.push(await owner.request('POST', `${path}/communities`, chosen));
  }
  // Maps VK numbers to the service's ids; a number that wasn't connected above is dropped without
  // an error.
  const getIds = (groups: number[]) =>
    communities.filter((each) => groups.includes(each.vk_group_id)).map(({ id }) => id);
  await owner.request('POST', `${path}/invitations`, {
    email: editor.email,
    community_ids: getIds(open),
  });

  // The list is read afresh at each call, so the answer follows acceptance and removal. An editor
  // in a state other than active counts as not found.
  const findEditor = async () =>
    (await owner.request<TeamMember[]>('GET', `${path}/members`)).find(
      ({ role, state }) => role === 'editor' && state === 'active',
    );
  const getEditorPath = async () => `${path}/members/${(await findEditor())?.id}`;
  return {
    workspace,
    path,
    communities,
    findEditor,
    // Takes the first invitation listed; createTeam itself sends just one for this new workspace.
    async withdrawInvitation() {
      const [invitation] = await owner.request<TeamInvitation[]>('GET', `${path}/invitations`);
      await owner.request('DELETE', `${path}/invitations/${invitation?.id}`);
    },
    /** Leaves the editor only these communities. */
    narrow: async (groups: number[]) =>
      owner.request('PATCH', await getEditorPath(), { community_ids: getIds(groups) }),
    removeEditor: async () => owner.request('DELETE', await getEditorPath()),
  };
}

export const confirmEmail = (account: TestAccount) =>
  account.request('POST', '/team/email/confirm', { code: '123456' });

/**
 * Confirms the e-mail before it looks for the pending invitation and accepts it, so createTeam
 * must have finished by then.
 */
async function acceptInvitation(editor: TestAccount) {
  await confirmEmail(editor);
  const invitations = await editor.request<TeamInvitation[]>('GET', '/team/invitations');
  const invitation = invitations.find(({ state }) => state === 'pending');
  await editor.request('POST', `/team/invitations/${invitation?.id}/accept`);
}

/** A team of two: the owner shares these communities with the editor. */
export async function testTeam(owner: TestAccount, editor: TestAccount, ...groups: number[]) {
  // The same groups are passed twice: all that the team connects is also open to the editor.
  const team = await createTeam(owner, editor, groups, groups);
  await acceptInvitation(editor);
  // The cast states that there is a first community, so callers pass at least one group; its id
  // goes into the garage path below.
  const [community] = team.communities as [TeamCommunity];
  return { ...team, community, garage: `/shared-garage/${team.workspace.id}/${community.id}` };
}

/** Somebody else's team with two communities invites the account to some of them. */
export async function inviteToTeam(editor: TestAccount, groups: number[]) {
  const owner = await testAccount(editor.serviceUrl, { data: connectedAccount() });
  // Both communities are connected whatever `groups` says, so [TOWN] leaves KITCHEN in the team
  // but closed to the editor.
  return createTeam(owner, editor, [TOWN, KITCHEN], groups);
}

export async function joinTeam(editor: TestAccount, groups: number[]) {
  const team = await inviteToTeam(editor, groups);
  await acceptInvitation(editor);
  return team;
}
