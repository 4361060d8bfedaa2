import type { SharedGarageItem } from '@/records/posts/sharedGarage';
import type { TeamMember } from '@/records/team';
import { TOWN } from '../demo/communities';
import { connectedAccount } from '../demo/connectedAccount';
import { testAccount } from '../testing/testAccount';
import { testService } from '../testing/testService';
import { testTeam } from '../testing/testTeam';

const service = testService();

test('an editor works in the shared garage until the owner takes the access away', async () => {
  const owner = await testAccount(service.url, { data: connectedAccount() });
  const editor = await testAccount(service.url);
  const { workspace, garage } = await testTeam(owner, editor, TOWN);

  const made = await editor.request<SharedGarageItem>('POST', `${garage}/items`, { text: 'Афиша' });
  expect(made).toMatchObject({ post_text: 'Афиша', can_edit: true, target_group: String(TOWN) });
  const ad = editor.request('PATCH', `${garage}/items/${made.id}?if_rev=${made.edit_rev}`, {
    is_ad: true,
  });
  await expect(ad).rejects.toThrow('Владелец не разрешил редакторам рекламу');
  expect(await owner.request('GET', '/garage')).toMatchObject({ items: [{ id: made.id }] });

  const path = `/team/workspaces/${workspace.id}/members`;
  const members = await owner.request<TeamMember[]>('GET', path);
  await owner.request('DELETE', `${path}/${members.find(({ role }) => role === 'editor')?.id}`);
  await expect(editor.request('GET', `${garage}/items`)).rejects.toThrow('Доступ к команде закрыт');
});
