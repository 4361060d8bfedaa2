import { waitFor } from '@testing-library/react-native';
import { Alert } from 'react-native';
import { createVkProxyApi } from '@/core/api/vkProxy';
import { isOutcomeUnknown } from '@/core/api/writeOutcome';
import { fastForward } from '@/testing/fastForward';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { KITCHEN, TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { passTime } from '../../../service/testing/passTime';
import { testService } from '../../../service/testing/testService';
import { wallPost } from '../../../service/vk/wallRecords';
import type { CommunityPost } from './communityPost';
import {
  isTimerActive,
  removePostsOfDueTimers,
  useCancelWallDeleteTimer,
  useScheduleWallDeleteTimer,
  useWallDeleteTimers,
  type WallDeleteTimer,
} from './deleteTimers';
import { POST_GONE_TEXT } from './postWrites';
import { useChangePost } from './useChangePost';
import { useWallPosts } from './wallPosts';

const service = testService();

const vk = createVkProxyApi('admin');
const town = String(TOWN);
const MINUTE = 60_000;

/** Two walls whose posts have the same ids; the town's has three pages. */
const posts = [
  ...Array.from({ length: 45 }, (_, index) =>
    wallPost({ id: 100 - index, owner_id: -TOWN, date: 1_700_000_000 - index * 3600 }),
  ),
  wallPost({ id: 100, owner_id: -KITCHEN }),
];

async function openWall() {
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), vk: { posts } },
  });
  const { result, cache } = await renderSignedIn(() => ({
    wall: useWallPosts(vk, town),
    timers: useWallDeleteTimers(town),
    change: useChangePost(),
    schedule: useScheduleWallDeleteTimer(),
    cancel: useCancelWallDeleteTimer(),
  }));
  await waitFor(() => expect(result.current.wall.data?.posts.length).toBe(20));
  const first = result.current.wall.data?.posts[0] as CommunityPost;
  const onWall = async (owner: number, id: number) => {
    const params = { posts: `${owner}_${id}` };
    return (await account.vk<{ items: CommunityPost[] }>('wall.getById', params)).items[0];
  };
  const asked = async (method: string) => (await account.vkLog(method)).length;
  return {
    account,
    result,
    cache,
    first,
    onWall,
    asked,
    ids: () => getIds(result.current.wall.data),
  };
}

const getIds = (data: { posts: CommunityPost[] } | undefined) => data?.posts.map(({ id }) => id);
const numbers = (from: number, to: number) =>
  Array.from({ length: from - to + 1 }, (_, index) => from - index);
const proxy = { method: 'POST', path: '/vk/proxy' };

test('a deletion whose reply is lost is done, on its own wall only, and no page is loaded anew', async () => {
  const { account, result, first, onWall, asked, ids } = await openWall();
  await result.current.wall.fetchNextPage();
  await account.fault({ ...proxy, lost: 'reply' });
  await result.current.change.mutateAsync({ vk, post: first, write: 'delete' });
  await waitFor(() => expect(ids()).toEqual(numbers(99, 61)));
  expect(await onWall(-TOWN, 100)).toBeUndefined();
  expect(await onWall(-KITCHEN, 100)).toBeDefined();
  expect(await asked('wall.get')).toBe(2);

  await result.current.wall.fetchNextPage();
  await waitFor(() => expect(ids()).toEqual(numbers(99, 56)));
  expect(result.current.wall.hasNextPage).toBe(false);
});

test('a post pinned and at once deleted does not come back with the later reply', async () => {
  const { account, result, first, ids } = await openWall();
  await account.fault({ ...proxy, replyDelay: 400 });
  const change = (write: 'pin' | 'delete') =>
    result.current.change.mutateAsync({ vk, post: first, write });
  await Promise.all([change('pin'), change('delete')]);
  await waitFor(() => expect(ids()).not.toContain(100));
});

test('a change is called failed only when the wall shows so, and unknown when nobody answers', async () => {
  const { account, result, first, ids } = await openWall();
  const change = (write: 'pin' | 'delete') =>
    result.current.change.mutateAsync({ vk, post: first, write });

  await account.fault({ ...proxy, status: 502 });
  await expect(change('delete')).rejects.toThrow('502');
  expect(ids()).toContain(100);

  await account.fault({ ...proxy, lost: 'reply', times: 99 });
  const failure = await fastForward(change('pin')).catch((error) => error);
  expect(isOutcomeUnknown(failure)).toBe(true);
  await account.clearFaults();
  // VK has pinned it: the wall learns that by itself.
  const isPinned = () => result.current.wall.data?.posts[0]?.is_pinned;
  await waitFor(() => expect(isPinned()).toBe(1), { timeout: 10_000 });

  // A colleague has deleted it: VK refuses, and the wall here learns why.
  const params = { owner_id: first.owner_id, post_id: first.id };
  await account.vk('wall.delete', params);
  await expect(change('pin')).rejects.toThrow(POST_GONE_TEXT);
  await waitFor(() => expect(ids()).not.toContain(100));
  await change('delete');
});

test('a post whose timer went off leaves the shown wall, and one that was kept stays', async () => {
  const { result, cache, first, ids } = await openWall();
  const second = result.current.wall.data?.posts[1] as CommunityPost;
  for (const post of [first, second]) {
    const deleteAt = new Date(Date.now() + MINUTE).toISOString();
    await result.current.schedule.mutateAsync({ vk, post, deleteAt });
  }
  await waitFor(() => expect(result.current.timers.data).toHaveLength(2));
  const [gone, kept] = result.current.timers.data as [WallDeleteTimer, WallDeleteTimer];
  await result.current.cancel.mutateAsync({ vk, post: second, timer: kept });
  passTime(2 * MINUTE);
  await removePostsOfDueTimers(cache, vk, town, [gone, kept]);
  await waitFor(() => expect(ids()?.slice(0, 2)).toEqual([99, 98]));
});

test('a timer is set once though its reply is lost, and going off while cancelled is told', async () => {
  const { account, result, first, ids } = await openWall();
  const active = () => result.current.timers.data?.filter(isTimerActive) ?? [];
  const schedule = (minutes: number) => {
    const deleteAt = new Date(Date.now() + minutes * MINUTE).toISOString();
    return result.current.schedule.mutateAsync({ vk, post: first, deleteAt });
  };
  await account.fault({ method: 'POST', path: '/vk/wall-delete-timers', lost: 'reply' });
  await schedule(60);
  await waitFor(() => expect(active()).toHaveLength(1));

  const cancel = () => {
    const [timer] = active();
    if (!timer) throw new Error('No timer');
    return result.current.cancel.mutateAsync({ vk, post: first, timer });
  };
  await account.fault({ method: 'DELETE', path: '/vk/wall-delete-timers/*', lost: 'reply' });
  expect(await cancel()).toEqual({ isPostGone: false });
  await waitFor(() => expect(active()).toHaveLength(0));

  await schedule(1);
  await waitFor(() => expect(active()).toHaveLength(1));
  await account.fault({ method: 'DELETE', path: '/vk/wall-delete-timers/*', held: 'request' });
  const cancelling = cancel();
  await waitFor(async () => expect(await account.log('DELETE')).toHaveLength(2));
  passTime(2 * MINUTE);
  await account.letGo();
  expect(await cancelling).toEqual({ isPostGone: true });
  await waitFor(() => expect(ids()).not.toContain(100));

  // Its sheet may stand open all the while.
  expect(await schedule(60)).toEqual({ isPostGone: true });
  expect(active()).toHaveLength(0);
});

test('a timer that an earlier press has set is not taken for a colleague’s', async () => {
  const asked = jest.spyOn(Alert, 'alert').mockImplementation(() => {});
  const { account, result, first } = await openWall();
  const deleteAt = new Date(Date.now() + 60 * MINUTE).toISOString();
  const press = () => result.current.schedule.mutateAsync({ vk, post: first, deleteAt });
  const path = '/vk/wall-delete-timers';
  await account.fault({ method: 'POST', path, lost: 'reply', outage: 60_000 });
  await expect(fastForward(press())).rejects.toThrow();
  await account.clearFaults();
  await press();
  expect(asked).not.toHaveBeenCalled();
});

test('a timer that can’t be read hides no other one', async () => {
  const { account, result } = await openWall();
  await waitFor(() => expect(result.current.timers.data).toEqual([]));
  const timer = { id: 1, owner_id: -TOWN, post_id: 100, delete_at: '', status: 'pending' };
  const body = [timer, { ...timer, id: 2, delete_at: null }];
  await account.fault({ path: '/vk/wall-delete-timers', status: 200, body });
  await result.current.timers.refetch();
  await waitFor(() => expect(result.current.timers.data).toEqual([timer]));
});
