/*
 * Runs the queue hooks against a test service and checks the lists, the toasts and what the
 * service has received. Each test signs in an account with its own queue, so they can share one
 * service. Injected faults delay, refuse or lose replies, and requests sent directly through the
 * account play a colleague whose work the app's cache does not know about. The expectations then
 * cover both what the user is told and where the post has ended up.
 */
import { act, waitFor } from '@testing-library/react-native';
import { changeAccountSession } from '@/core/session/accountSession';
import { generateUuidv7 } from '@/records/idsAndTimes';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { fastForward } from '@/testing/fastForward';
import { collectToasts, community, garageItem, renderGarage } from '@/testing/testGarage';
import { signInTestAccount } from '@/testing/testSignIn';
import { getWallAttachmentRef } from '@/vk/wallAttachments';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import { testService } from '../../../../service/testing/testService';
import { vkPhoto } from '../../../../service/vk/vkRecords';
import { wallPost } from '../../../../service/vk/wallRecords';
import { useGarageList } from '../useGarageList';
import { useVkPostToGarage } from './moveToGarage';
import { useApproveVkPost } from './useApproveVkPost';
import { useRejectVkPost } from './vkPostRemovals';
import { useVkSuggested } from './vkQueue';

const service = testService();

/**
 * Serves both as the service's data and as the post handed to a move, so the ids agree on both
 * sides. The text carries the id, which lets a test recognise the post after it has moved.
 */
const suggested = (vk_id: number): QueuedVkPost => ({
  vk_id,
  owner_id: -Number(community),
  text: `Предложение ${vk_id}`,
  attachments: [],
  date: '2026-03-04T09:00:00Z',
  source: 'suggested',
  group_name: 'Город',
  group_id: community,
  from_id: 7,
  from_name: 'Пётр',
  from_photo: '',
});

// Two removals overlap: the rejection of 1 is still waiting for its failure while 2 is approved.
// Putting back a snapshot of the whole list, [1, 2, 3], would revive 2 as well; the right end is
// [1, 3].
test('suggested posts leave the list at once; a refused one comes back alone', async () => {
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), vkQueue: [1, 2, 3].map(suggested) },
  });
  const { result } = await renderGarage(() => ({
    posts: useVkSuggested(),
    approve: useApproveVkPost(),
    reject: useRejectVkPost(),
  }));
  const toasts = collectToasts();
  const shown = () => result.current.posts.data?.map(({ vk_id }) => vk_id);
  await waitFor(() => expect(shown()).toEqual([1, 2, 3]));
  const owner_id = -Number(community);
  // The slow queue fetches leave time to see the list as the optimistic removals have left it,
  // before fetched data can replace it.
  await account.fault(
    { method: 'DELETE', path: '/vk/*', delay: 200, status: 500 },
    { method: 'GET', path: '/vk/suggested', delay: 1000, times: 9 },
  );
  // Not awaited, so that the approval below starts while this request is still open.
  const refused = result.current.reject.mutateAsync({ owner_id, post_id: 1 });
  await result.current.approve.mutateAsync({ owner_id, post_id: 2, signed: false });
  await waitFor(() => expect(shown()).toEqual([3]));
  await expect(refused).rejects.toThrow();
  await waitFor(() => expect(shown()).toEqual([1, 3]));
  expect(toasts).toEqual(['Пост одобрен и опубликован', 'Не удалось отклонить пост']);
  const [request] = await account.log('POST', `/vk/${owner_id}/2/approve`);
  // The exact body shows that fields left out of the approval are not sent at all, not even as
  // null.
  expect(request?.body).toEqual({ signed: false });
});

test('a suggestion that is given a time waits for it, off the wall', async () => {
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), vkQueue: [suggested(1)], vk: { posts: [] } },
  });
  const { result } = await renderGarage(useApproveVkPost);
  const toasts = collectToasts();
  // Whole seconds, one hour ahead. Rounding down here makes the ISO date below match exactly, as
  // there are no milliseconds to lose.
  const time = Math.floor(Date.now() / 1000) + 3600;
  const approval = { owner_id: -Number(community), post_id: 1, publish_date: time };
  await result.current.mutateAsync(approval);
  expect(await account.request('GET', '/vk/postponed')).toMatchObject([
    { vk_id: 1, date: new Date(time * 1000).toISOString() },
  ]);
  // The wall began empty, so a post on it could only come from an approval that ignored the time.
  expect(await account.wall(Number(community))).toEqual([]);
  expect(toasts).toEqual(['Пост запланирован']);
});

type Queue = ReturnType<typeof useQueue>;
const useQueue = () => ({
  posts: useVkSuggested(),
  approve: useApproveVkPost(),
  reject: useRejectVkPost(),
});
const one = { owner_id: -Number(community), post_id: 1 };
/**
 * Sends a corrected text, so a post that went out with "Предложение 1" is recognisably not the
 * result of this approval.
 */
const approve = (queue: Queue) => queue.approve.mutateAsync({ ...one, text: 'Исправлено' });
const reject = (queue: Queue) => queue.reject.mutateAsync(one);
const companion = { text: '', attachments: [], photo_url: 'https://example.com/1.jpg' };
/**
 * The colleague's requests are sent with an empty body, so this one publishes the suggestion at
 * once and without changes.
 */
const publishes = ['POST', `/vk/${one.owner_id}/1/approve`] as const;
const deletes = ['DELETE', `/vk/${one.owner_id}/1`] as const;

// Each row holds a name, the user's write, the colleague's earlier request and a part of the
// expected toast. The same publication by a colleague reads differently depending on what the user
// wanted: with a date 86,400 seconds ahead the post is out too early, with a story the story is
// missing, and with other text or media the corrections are. The story row needs fast-forwarding,
// because findApproved polls for ten seconds before it gives up.
test.each([
  ['an approval', approve, deletes, 'Предложение отклонили или удалили'],
  [
    'an approval with corrections',
    approve,
    publishes,
    'уже опубликован или запланирован без ваших правок',
  ],
  [
    'an approval with another photo',
    ({ approve }: Queue) => approve.mutateAsync({ ...one, attachments: ['photo-1_2'] }),
    publishes,
    'уже опубликован или запланирован без ваших правок',
  ],
  [
    'an approval for tomorrow',
    ({ approve }: Queue) =>
      approve.mutateAsync({ ...one, publish_date: Math.floor(Date.now() / 1000) + 86_400 }),
    publishes,
    'Этот пост уже опубликован',
  ],
  [
    'an approval with a story',
    ({ approve }: Queue) => fastForward(approve.mutateAsync({ ...one, story: companion })),
    publishes,
    'Этот пост уже опубликован, но без вашей истории',
  ],
  ['a rejection', reject, publishes, 'Этот пост уже опубликован'],
  ['a rejection like it', reject, deletes, 'Предложенный пост отклонён'],
])(
  '%s that a colleague was faster than is told as what it is',
  async (_what, write, colleague, text) => {
    const account = await signInTestAccount(service.url, {
      data: { ...connectedAccount(), vkQueue: [suggested(1)], vk: { posts: [] } },
    });
    const { result } = await renderGarage(useQueue);
    const toasts = collectToasts();
    // The queue has to be cached before the colleague acts: removeFromQueue takes the post from
    // there, and its text and media are what the outcome is compared with.
    await waitFor(() => expect(result.current.posts.data).toHaveLength(1));
    // Goes straight to the service, past the app's cache, so the user's list still shows the post.
    await account.request(colleague[0], colleague[1], {});
    // Approvals reject when the suggestion is gone, while rejections resolve with the state found.
    // The toast is what counts in both cases.
    await write(result.current).catch(() => {});
    await waitFor(() => expect(toasts).toEqual([expect.stringContaining(text)]));
  },
);

// Neither the id, 1 against 900, nor a text connects the suggestion with the wall post here. The
// shared photo is the only link left.
test('a photo without a text is not called rejected once VK has published it under another id', async () => {
  const photo = vkPhoto(one.owner_id, 'town', 1);
  const vk_ref = getWallAttachmentRef(photo);
  const account = await signInTestAccount(service.url, {
    data: {
      ...connectedAccount(),
      vkQueue: [{ ...suggested(1), text: '', attachments: [{ type: 'photo', vk_ref }] }],
      vk: { posts: [wallPost({ id: 900, owner_id: one.owner_id, attachments: [photo] })] },
    },
  });
  const { result } = await renderGarage(useQueue);
  const toasts = collectToasts();
  await waitFor(() => expect(result.current.posts.data).toHaveLength(1));
  // Takes the suggestion out of the queue while post 900 is already on the wall, which looks to
  // the app like a publication under a new id.
  await account.request(...deletes);
  // This approval asks for no text, media or date, so nothing can contradict the post that is
  // found, and it counts as approved.
  await result.current.approve.mutateAsync(one).catch(() => {});
  expect(toasts).toEqual(['Пост одобрен и опубликован']);
});

test('a post that moves to a long garage is there before all its pages have loaded', async () => {
  const account = await signInTestAccount(service.url, {
    data: {
      ...connectedAccount(),
      vkQueue: [suggested(1)],
      garage: Array.from({ length: 60 }, (_, index) => garageItem(`Пост ${index}`)),
    },
  });
  const { result } = await renderGarage(() => ({
    list: useGarageList(),
    move: useVkPostToGarage(),
  }));
  // Of the 60 records 50 arrive with the first page. The next page is loaded as well, so that
  // refetching the list takes more than one request.
  await waitFor(() => expect(result.current.list.data).toHaveLength(50));
  await act(() => result.current.list.fetchNextPage());
  // Lets the first garage request through and holds the following one. The full refetch cannot
  // finish, so the move succeeds only because refetchGarage also settles for the first page.
  await account.fault({ method: 'GET', path: '/garage', skip: 1, held: 'request' });
  result.current.move.mutate({ post: suggested(1), body: { kind: 'suggested' } });
  await waitFor(() => expect(result.current.move.isSuccess).toBe(true), { timeout: 5000 });
  expect(result.current.list.data?.[0]?.post_text).toBe('Предложение 1');
  // Releases the held request, so that it does not stay open beyond the test.
  await account.letGo();
});

test('a post that an earlier press has moved to the garage is not told as gone', async () => {
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), vkQueue: [suggested(1)] },
  });
  // The mutation is spread beside the list, so `result.current.mutateAsync` below is the move.
  const { result } = await renderGarage(() => ({ list: useGarageList(), ...useVkPostToGarage() }));
  await waitFor(() => expect(result.current.list.data).toEqual([]));
  const move = () =>
    result.current.mutateAsync({ post: suggested(1), body: { kind: 'suggested' } });
  // The service carries out the move, but its reply is lost. The outage outlasts the ten seconds
  // in which moveToGarage looks for the post, so the first press has to fail.
  await account.fault({ path: '/vk/posts/*', lost: 'reply', outage: 60_000 });
  await expect(fastForward(move())).rejects.toThrow();
  await account.clearFaults();
  // The queue no longer has the post. A refusal with 409 leads moveToGarage to findMoved, which
  // recognises the record of the first press by its `origin_vk_ref`.
  await expect(move()).resolves.toMatchObject({ item: { post_text: 'Предложение 1' } });
});

test('a move that VK has refused is told without looking for the post first', async () => {
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), vkQueue: [suggested(1)] },
  });
  const { result } = await renderGarage(useVkPostToGarage);
  // The code in the body settles the outcome although the status is 502. Without it the move would
  // count as uncertain and be looked for over ten seconds, longer than the five allowed below.
  await account.fault({ path: '/vk/posts/*', status: 502, body: { code: 'vk_delete_failed' } });
  result.current.mutate({ post: suggested(1), body: { kind: 'suggested' } });
  await waitFor(() => expect(result.current.isError).toBe(true), { timeout: 5000 });
});

test('a post still being approved when the account changes says nothing to the next one', async () => {
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), vkQueue: [suggested(1)] },
  });
  const { result } = await renderGarage(useApproveVkPost);
  const toasts = collectToasts();
  // Keeps the approval open long enough for the account to change in the middle of it.
  await account.fault({ method: 'POST', path: '/vk/*', delay: 200 });
  const approval = result.current.mutateAsync({ owner_id: -Number(community), post_id: 1 });
  await waitFor(() => expect(result.current.isPending).toBe(true));
  changeAccountSession(generateUuidv7());
  // The caller still learns that its approval was cut off; only the toasts have to stay away,
  // since they would appear in front of the next account.
  await expect(approval).rejects.toThrow('Account session changed');
  expect(toasts).toEqual([]);
});
