/*
 * Checks that answers get through while a heavy load of statistics competes for the same limited
 * VK calls. One rendered hook loads the reach of many posts and also gives the transport, with
 * which the answers are sent one after another.
 */
import { waitFor } from '@testing-library/react-native';
import { onToast } from '@/core/toast';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { usePostsReach } from '@/wall/data/useReach';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testService } from '../../../service/testing/testService';
import { wallPost } from '../../../service/vk/wallRecords';
import { answers, beginAnswer } from './answers';
import { useReplyTransport } from './useReplyTransport';

const service = testService();

/**
 * Enough posts that their reach is still loading after the last answer.
 */
const posts = Array.from({ length: 900 }, (_, index) =>
  wallPost({ id: index + 1, owner_id: -TOWN }),
);
const postIds = posts.map(({ id }) => id);

test('comments are answered while the reach of a long wall loads, though VK takes three calls a second', async () => {
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), vk: { posts } },
  });
  await account.limitVk();
  const told: string[] = [];
  onToast(({ message }) => told.push(message));
  const { result, unmount } = await renderSignedIn(() => ({
    reach: usePostsReach(useAdminVkApi(), String(TOWN), postIds, 0),
    transport: useReplyTransport(true),
  }));
  // Without this wait the answers could go out before the load begins, and the test would prove
  // nothing.
  await waitFor(() => expect(result.current.reach.isLoading).toBe(true));

  const texts = ['Да', 'Нет', 'Завтра', 'В шесть', 'У пирса'];
  for (const text of texts) {
    beginAnswer('post', { group_id: String(TOWN), groupName: 'Город у моря', post_id: 1 });
    answers.change('post', { text });
    await answers.send('post', result.current.transport);
  }
  // Shows that the answers overtook the load instead of waiting for its end.
  expect(result.current.reach.isLoading).toBe(true);
  expect(told).toEqual(texts.map(() => 'Ответ отправлен'));
  unmount();
  // What VK refuses is asked again.
  const asked = (await account.vkLog('stats.getPostReach')).map((params) => JSON.stringify(params));
  // Calls minus distinct calls gives the repeats: 12 calls with 10 different parameter sets make
  // 2, which passes, while 3 would fail.
  expect(asked.length - new Set(asked).size).toBeLessThan(3);
});
