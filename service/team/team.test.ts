/*
 * Runs the team routes over HTTP against one service shared by both tests. Each test creates its
 * own owner and editor and joins them with testTeam, so neither depends on the records of the
 * other. The first follows an editor's post and the loss of access; the second follows added
 * grants and a repeated removal.
 */
import type { SharedGarageItem } from '@/records/posts/sharedGarage';
import type { TeamCommunity } from '@/records/team';
import { KITCHEN, TOWN } from '../demo/communities';
import { connectedAccount } from '../demo/connectedAccount';
import { testAccount } from '../testing/testAccount';
import { testService } from '../testing/testService';
import { testTeam } from '../testing/testTeam';

const service = testService();

test('an editor works in the shared garage until the owner takes the access away', async () => {
  const owner = await testAccount(service.url, { data: connectedAccount() });
  const editor = await testAccount(service.url);
  const { garage, removeEditor } = await testTeam(owner, editor, TOWN);

  const made = await editor.request<SharedGarageItem>('POST', `${garage}/items`, { text: 'Афиша' });
  expect(made).toMatchObject({ post_text: 'Афиша', can_edit: true, target_group: String(TOWN) });
  // Left without await so that the expectation below receives the rejection. The stored post is
  // not an ad, since can_edit was true while editors' ads are forbidden; the refusal therefore
  // comes from the requested value.
  const ad = editor.request('PATCH', `${garage}/items/${made.id}?if_rev=${made.edit_rev}`, {
    is_ad: true,
  });
  await expect(ad).rejects.toThrow('Владелец не разрешил редакторам рекламу');
  // The editor's post lies in the owner's own garage. The array match also demands that it is the
  // only item there.
  expect(await owner.request('GET', '/garage')).toMatchObject({ items: [{ id: made.id }] });

  await removeEditor();
  // This text belongs to a revoked membership. Someone who was never a member would get the 404
  // text of enter instead.
  await expect(editor.request('GET', `${garage}/items`)).rejects.toThrow('Доступ к команде закрыт');
});

test('a further invitation opens one more community to an editor; he can be removed once', async () => {
  const owner = await testAccount(service.url, { data: connectedAccount() });
  // With acceptsInvitations set, the service schedules the acceptance itself, so the test never
  // calls the accept route.
  const editor = await testAccount(service.url, { data: { acceptsInvitations: true } });
  const { community, path, findEditor } = await testTeam(owner, editor, TOWN);
  const kitchen = await owner.request<TeamCommunity>('POST', `${path}/communities`, {
    vk_group_id: KITCHEN,
    name: 'Тёплая кухня',
  });
  const invite = (community_ids: string[]) =>
    owner.request('POST', `${path}/invitations`, { email: editor.email, community_ids });
  // An invitation that adds nothing to an active editor's grants is refused; the next one passes
  // because the kitchen is new to him.
  await expect(invite([community.id])).rejects.toThrow('уже ведёт эти группы');
  await invite([kitchen.id]);
  await editor.finishWork();

  const member = await findEditor();
  // The order matters to toEqual: accept puts the kept grants before the invited ones.
  expect(member?.community_ids).toEqual([community.id, kitchen.id]);
  const remove = () => owner.request('DELETE', `${path}/members/${member?.id}`);
  await remove();
  // The first removal leaves the membership in the list as revoked, and the route looks for active
  // editors only, hence the 404.
  await expect(remove()).rejects.toThrow('404');
});
