import { createVkProxyApi } from '@/core/api/vkProxy';
import { queryClient } from '@/core/cache/sessionCache';
import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testService } from '../../../service/testing/testService';
import { wallPost } from '../../../service/vk/wallRecords';
import type { CommunityPost } from '../data/communityPost';
import { POST_WRITES } from '../data/postWrites';
import { fetchPost } from '../data/wallPosts';
import { createPostStub, fetchLatest, fetchPinned, getPinContent } from './pinnedPost';
import { syncPinRenewal } from './syncPinRenewal';

const service = testService();
const vk = createVkProxyApi('admin');
const group_id = String(TOWN);
const owner_id = -TOWN;

const openPin = async (text: string, config: object) => {
  const posts = [
    wallPost({ id: 901, owner_id, text: 'Новость' }),
    wallPost({ id: 900, owner_id, text, is_pinned: 1 }),
  ];
  const data = { ...connectedAccount(), vk: { posts } };
  const account = await signInTestAccount(service.url, { data });
  const renewal = { group_id, attachments_str: '', interval_minutes: 5, current_post_id: 900 };
  await account.request('POST', '/vk/pinned/config', { ...renewal, ...config });
  return account;
};

const ended = { has_config: true, text: 'Правила {год}', republish_cycle_minutes: 0 };

test.each([
  ['unpinned', 'wall.unpin', 900, ended],
  ['replaced by another post', 'wall.pin', 901, ended],
  ['deleted', 'wall.delete', 900, { has_config: false }],
])(
  'a pin is renewed no more once it is %s; its text as typed waits while it is on the wall',
  async (_, method, post_id, renewal) => {
    const config = { text: 'Правила {год}', republish_cycle_minutes: 30 };
    const account = await openPin('Правила 25', config);
    const post = (await fetchPinned(queryClient, vk, group_id)).post as CommunityPost;
    await account.vk(method, { owner_id, post_id });
    const news = { ...post, id: 901 };
    const told =
      post_id === 901
        ? await syncPinRenewal(vk, POST_WRITES.unpin.getResult(news), news, 'Готово')
        : await syncPinRenewal(vk, post, await fetchPost(vk, post), 'Готово');
    expect(told).toBe('Готово. Авто-обновление закрепа выключено');
    const now = await account.request('GET', `/vk/pinned/config/${group_id}`);
    expect(now).toMatchObject(renewal);
  },
);

test.each([
  ['as typed', 'Вода 5', 'Вода {море}', 0, 'Вода {море}'],
  ['as corrected on the wall', 'Море 5', 'Вода {море}', 0, 'Море 5'],
  ['as corrected on the wall', 'Вода 6', 'Вода 5', 30, 'Вода 6'],
  [
    'as typed, since the server would undo a correction',
    'Море 5',
    'Вода {море}',
    30,
    'Вода {море}',
  ],
])('the text of a pin is %s', async (_, onWall, text, republish_cycle_minutes, shown) => {
  await openPin(onWall, { text, republish_cycle_minutes });
  expect(getPinContent(await fetchPinned(queryClient, vk, group_id))?.text).toBe(shown);
});

test('an ordinary post that is gone is not taken for the pin that came after it', async () => {
  await openPin('Правила 25', { text: 'Правила 25', republish_cycle_minutes: 30 });
  const gone = createPostStub(group_id, owner_id, 899);
  expect(await fetchLatest(vk, gone)).toEqual({ post: undefined });
});
