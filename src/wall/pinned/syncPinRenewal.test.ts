import { createVkProxyApi } from '@/core/api/vkProxy';
import { queryClient } from '@/core/cache/sessionCache';
import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testService } from '../../../service/testing/testService';
import { wallPost } from '../../../service/vk/wallRecords';
import type { CommunityPost } from '../data/communityPost';
import { POST_WRITES } from '../data/postWrites';
import { fetchPinned } from './pinnedPost';
import { syncPinRenewal } from './syncPinRenewal';

const service = testService();
const vk = createVkProxyApi('admin');
const group_id = String(TOWN);
const owner_id = -TOWN;

test.each([
  ['as it was', 'wall.pin', 900, { text: 'Правила {год}', current_post_id: 900 }],
  ['as a colleague has corrected it', 'wall.edit', 900, { text: 'Новое', current_post_id: 900 }],
  ['not at all once he has pinned another post', 'wall.pin', 901, { has_config: false }],
])('a pin that is put back is renewed %s', async (_, method, post_id, renewal) => {
  const posts = [
    wallPost({ id: 901, owner_id, text: 'Новость' }),
    wallPost({ id: 900, owner_id, text: 'Правила 25', is_pinned: 1 }),
  ];
  const data = { ...connectedAccount(), vk: { posts } };
  const account = await signInTestAccount(service.url, { data });
  const cycles = { republish_cycle_minutes: 30, interval_minutes: 5 };
  const config = { group_id, text: 'Правила {год}', attachments_str: '', ...cycles };
  await account.request('POST', '/vk/pinned/config', { ...config, current_post_id: 900 });
  const post = (await fetchPinned(queryClient, vk, group_id)).post as CommunityPost;
  const unpinned = POST_WRITES.unpin.getResult(post);
  await account.vk('wall.unpin', { owner_id, post_id: 900 });
  await syncPinRenewal(vk, post, unpinned, 'Запись откреплена');

  await account.vk('wall.pin', { owner_id, post_id: 900 });
  await account.vk(method, { owner_id, post_id, message: 'Новое' });
  await syncPinRenewal(vk, unpinned, post, 'Запись закреплена');
  expect(await account.request('GET', `/vk/pinned/config/${group_id}`)).toMatchObject(renewal);
});
