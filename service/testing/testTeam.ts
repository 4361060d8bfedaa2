import type { TeamCommunity, TeamInvitation, TeamWorkspace } from '@/records/team';
import type { TestAccount } from './testAccount';

/** A team of two: the owner shares one connected community with the editor. */
export async function testTeam(owner: TestAccount, editor: TestAccount, vk_group_id: number) {
  const workspace = await owner.request<TeamWorkspace>('POST', '/team/workspaces', {
    name: 'Редакция',
  });
  const path = `/team/workspaces/${workspace.id}`;
  const available = await owner.request<TeamCommunity[]>('GET', `${path}/available-communities`);
  const chosen = available.find((community) => community.vk_group_id === vk_group_id);
  const community = await owner.request<TeamCommunity>('POST', `${path}/communities`, chosen);
  await owner.request('POST', `${path}/invitations`, {
    email: editor.email,
    community_ids: [community.id],
  });
  await editor.request('POST', '/team/email/confirm', { code: '123456' });
  const [invitation] = await editor.request<TeamInvitation[]>('GET', '/team/invitations');
  await editor.request('POST', `/team/invitations/${invitation?.id}/accept`);
  return { workspace, community, garage: `/shared-garage/${workspace.id}/${community.id}` };
}
