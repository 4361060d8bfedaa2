import { waitFor } from '@testing-library/react-native';
import { createVkProxyApi } from '@/core/api/vkProxy';
import type { WallPost } from '@/records/vk/vk';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { getAuthorInfo } from '@/vk/authors';
import { KITCHEN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testService } from '../../../service/testing/testService';
import { useWallComments } from './wallComments';

const service = testService();

test('a post’s comments come with their threads and who wrote them', async () => {
  await signInTestAccount(service.url, { data: connectedAccount() });
  const vk = createVkProxyApi('admin');
  const { items } = await vk.call<{ items: WallPost[] }>('wall.get', { owner_id: -KITCHEN });
  const post = items.find(({ text }) => text.startsWith('Борщ')) as WallPost;
  const { result } = await renderSignedIn(() => useWallComments(vk, post));
  await waitFor(() => expect(result.current.data).toBeDefined());

  const { items: comments = [], authors } = result.current.data ?? {};
  const told = comments.map(({ from_id, text, thread }) => [
    authors && getAuthorInfo(from_id, authors).name,
    text,
    thread.items.map((answer) => answer.text),
  ]);
  expect(told).toContainEqual([
    'Марина Ковалёва',
    'Фасоль обязательно! Бабушка только так и готовила.',
    ['И чернослив, одну штучку. Попробуйте.'],
  ]);
  expect(result.current.hasNextPage).toBe(false);
});
