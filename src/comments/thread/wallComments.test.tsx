/*
 * Runs the comments hook against a test service, from sign-in through the VK calls to the merged
 * pages. The first test reads the demo account as it is; the others put in their own posts and
 * comments so that ids and numbers are known. They check that threads and authors arrive, that a
 * sent answer lands under its comment, and that a deletion between two pages loses nothing.
 */
import { waitFor } from '@testing-library/react-native';
import { useReplyTransport } from '@/comments/answers/useReplyTransport';
import { createVkProxyApi } from '@/core/api/vkProxy';
import type { WallPost } from '@/records/vk/vk';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { getAuthorInfo } from '@/vk/authors';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { KITCHEN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { FIRST_PERSON } from '../../../service/demo/people';
import { testService } from '../../../service/testing/testService';
import { wallComment, wallPost } from '../../../service/vk/wallRecords';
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
  // Reduces each comment to its author's name, its text and the texts of its answers, so one
  // comparison covers the author lookup and the nesting.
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
  // The demo post's comments fit on one page, so no further one may be offered.
  expect(result.current.hasNextPage).toBe(false);
});

test('an answer stands in the thread of the comment that it answers', async () => {
  const post = { id: 900, owner_id: -KITCHEN };
  const comment = { id: 901, owner_id: -KITCHEN, post_id: 900, from_id: FIRST_PERSON };
  const posts = [wallPost(post)];
  const comments = [
    wallComment({ ...comment, text: 'Где соль?' }),
    wallComment({ ...comment, id: 902, text: 'Вкусно' }),
  ];
  await signInTestAccount(service.url, {
    data: { ...connectedAccount(), vk: { posts, comments } },
  });
  // Both hooks are rendered in one tree and so share a query client; otherwise the reload would
  // not reach the list that is being watched.
  const { result } = await renderSignedIn(() => ({
    transport: useReplyTransport(true),
    thread: useWallComments(useAdminVkApi(), post),
  }));
  // The list must be loaded before the answer is sent, so that the answer can only appear through
  // the reload.
  await waitFor(() => expect(result.current.thread.data?.items).toHaveLength(2));
  const { transport } = result.current;
  const answer = {
    group_id: String(KITCHEN),
    groupName: 'Тёплая кухня',
    post_id: 900,
    comment: { id: 901, authorName: 'Марина' },
    message: 'В верхнем шкафу',
    guid: 'guid',
  };
  await transport.send(answer);
  // Comes after the awaited send, or the list could be fetched before the service has the answer.
  transport.reload(answer);
  // The lists must match in length too, so this also proves that the answer doesn't appear a
  // second time as a top-level comment.
  await waitFor(() =>
    expect(result.current.thread.data?.items).toMatchObject([
      { text: 'Где соль?', thread: { items: [{ text: 'В верхнем шкафу' }] } },
      { text: 'Вкусно', thread: { items: [] } },
    ]),
  );
});

// With one comment written after the deletion, the service again holds 60 - 1 + 1 = 60 comments,
// so the total alone doesn't reveal that the pages have moved.
test.each([
  [0, 60],
  [1, 61],
])(
  'a comment deleted between two pages, while %i are written, hides no other one',
  async (written, shown) => {
    const post = { id: 900, owner_id: -KITCHEN };
    // Ids run from 901 to 960. The first page takes 901 to 950, and offset 50 points to 951.
    const comments = Array.from({ length: 60 }, (_, index) =>
      wallComment({
        ...post,
        id: 901 + index,
        post_id: 900,
        from_id: FIRST_PERSON,
        text: `${index}`,
      }),
    );
    const account = await signInTestAccount(service.url, {
      data: { ...connectedAccount(), vk: { posts: [wallPost(post)], comments } },
    });
    const { result } = await renderSignedIn(() => useWallComments(useAdminVkApi(), post));
    await waitFor(() => expect(result.current.data?.items).toHaveLength(50));
    // Goes straight to the service, so the loaded page stays as it was. 951 now moves up to offset
    // 49, and a second page read plainly from offset 50 would start at 952 and miss it.
    await account.vk('wall.deleteComment', { owner_id: -KITCHEN, comment_id: 901 });
    const answer = { owner_id: -KITCHEN, post_id: 900, message: 'Ещё' };
    for (let count = 0; count < written; count++) await account.vk('wall.createComment', answer);
    while (result.current.hasNextPage) {
      await result.current.fetchNextPage();
      // Waits until the hook has settled, because the loop reads `hasNextPage` from the rendered
      // result.
      await waitFor(() => expect(result.current.isFetching).toBe(false));
    }
    // The deleted 901 is still in the page loaded before, so all 60 are expected, and 61 with the
    // new one.
    expect(result.current.data?.items).toHaveLength(shown);
  },
);
