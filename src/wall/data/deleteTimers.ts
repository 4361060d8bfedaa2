/*
 * Reads, sets and cancels the server's timers for deleting wall posts, and keeps the cached wall
 * in step with them. Both mutations first fetch the active timer anew and ask the user if it is no
 * longer the one they saw. They then write, with a check against the timer list for when the
 * outcome is unclear, and finally mark that list stale. Wherever VK no longer returns a post, it
 * is taken out of the cached wall through `removeCachedPosts`.
 */
import { type QueryClient, skipToken, useMutation, useQuery } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { z } from 'zod';
import { api } from '@/core/api/api';
import { confirmUnchanged } from '@/core/api/confirmUnchanged';
import { validateListReply } from '@/core/api/validateReply';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { askUntilAnswered, DoneOtherwiseError, verifyWrite } from '@/core/api/writeOutcome';
import { changeCached } from '@/core/cache/refetchOutdated';
import { wholeNumber } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';
import { serviceNow } from '@/records/serviceClock';
import { cutText } from '@/ui/format/cutText';
import { formatDate } from '@/ui/format/formatDate';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';
import { showConfirm } from '@/ui/showConfirm';
import { getPostKey } from '@/vk/wallPost';
import { removeCachedPosts } from './cachedWall';
import type { CommunityPost } from './communityPost';
import { WALL_KEYS } from './wallKeys';
import { fetchPost, fetchPostsByIds } from './wallPosts';

const PATH = '/vk/wall-delete-timers';
const TEXT_MAX = 512;

const WallDeleteTimerSchema = lazyObject(() => ({
  id: z.union([z.string(), z.number()]),
  owner_id: wholeNumber(),
  post_id: wholeNumber(),
  delete_at: z.string(),
  status: z.string(),
}));
/** A timer with which the server deletes one post. */
export type WallDeleteTimer = z.output<typeof WallDeleteTimerSchema>;

/**
 * The status is a plain string, so a value that isn't listed here passes the schema and counts as
 * inactive.
 */
export const isTimerActive = ({ status }: WallDeleteTimer) =>
  status === 'pending' || status === 'processing';

async function fetchTimers(group_id: string): Promise<WallDeleteTimer[]> {
  const { data } = await api.get(PATH, { params: { group_id } });
  return validateListReply(data, WallDeleteTimerSchema);
}

export function useWallDeleteTimers(groupId: string | null) {
  return useQuery({
    queryKey: WALL_KEYS.deleteTimers(groupId),
    queryFn: groupId ? () => fetchTimers(groupId) : skipToken,
    subscribed: useIsInFront(),
    staleTime: 30_000,
    meta: { silent: true },
  });
}

const isForPost = (post: CommunityPost) => (timer: WallDeleteTimer) =>
  timer.owner_id === post.owner_id && timer.post_id === post.id;

/** Checks whether the post was deleted, and then removes it from the cached wall. False if VK can't be asked. */
async function isPostDeleted(
  cache: QueryClient,
  vk: VkProxyClient | undefined,
  post: CommunityPost,
  answerWithinMs?: number,
) {
  // Without a client, or when asking fails, the post itself stands in for the answer and so counts
  // as existing. Only an answer without the post removes it from the cache.
  const ask = async () => vk && fetchPost(vk, post);
  const found = vk ? await askUntilAnswered(ask, answerWithinMs).catch(() => post) : post;
  if (!found) removeCachedPosts(cache, post.group_id, [post]);
  return !found;
}

/**
 * Asks the server rather than the query cache, whose list may be 30 seconds old and lack a
 * colleague's change.
 */
const fetchActiveTimer = async (post: CommunityPost) =>
  (await fetchTimers(post.group_id)).find((each) => isForPost(post)(each) && isTimerActive(each));

/**
 * Timers are compared as milliseconds, because the same moment can be written in different ways.
 * No timer stays `undefined`, which is comparable too.
 */
const toMoment = (timer: WallDeleteTimer | undefined) => timer && Date.parse(timer.delete_at);

const describeTimer = (timer: WallDeleteTimer | undefined) =>
  timer
    ? `Теперь пост удалится ${formatDate(timer.delete_at, 'moment')}.`
    : 'Его отменили на другом устройстве.';

/** Right before a timer is changed: asks if a colleague has moved or cancelled the one that the user has seen. */
const confirmTimer = (
  post: CommunityPost,
  isSeen: (now: WallDeleteTimer | undefined) => boolean,
  yes: string,
) =>
  confirmUnchanged(
    () => fetchActiveTimer(post),
    isSeen,
    (now) =>
      showConfirm({
        title: 'Таймер удаления уже изменили',
        message: describeTimer(now),
        yes,
        isDestructive: true,
      }),
  );

type Schedule = {
  post: CommunityPost;
  /** The timer that the post has had so far, as the user has seen it. */
  timer?: WallDeleteTimer;
  deleteAt: string;
  vk: VkProxyClient | undefined;
};

/** Sets or changes the post's timer, unless the post turns out to be deleted. */
export function useScheduleWallDeleteTimer() {
  return useMutation({
    meta: { callerTellsError: true },
    mutationFn: async ({ post, timer, deleteAt, vk }: Schedule, { client }) => {
      // The server accepts timers for deleted posts too.
      if (await isPostDeleted(client, vk, post, 0)) return { isPostGone: true };
      // An earlier press may have set it after all.
      const known = [toMoment(timer), Date.parse(deleteAt)];
      // If the user saw no timer, `known` holds `undefined` and the new moment, so finding either
      // raises no question. If they saw one that has since been cancelled, `undefined` isn't in
      // the list and they are asked.
      await confirmTimer(post, (now) => known.includes(toMoment(now)), 'Поставить мой');
      const { group_id, owner_id, id, text } = post;
      const post_text = text === '' ? null : cutText(text, TEXT_MAX);
      // Proof that the write arrived: an active timer for this post at the same moment. An old
      // timer with another time doesn't count.
      const isSet = (timer: WallDeleteTimer) =>
        isForPost(post)(timer) &&
        isTimerActive(timer) &&
        Date.parse(timer.delete_at) === Date.parse(deleteAt);
      const body = { group_id, owner_id, post_id: id, delete_at: deleteAt, post_text };
      await verifyWrite<unknown>(
        api.post(PATH, body),
        async () => (await fetchTimers(group_id)).some(isSet) || undefined,
      );
      return { isPostGone: false };
    },
    // Runs after a failure as well, since a request that failed here may still have changed the
    // timer on the server.
    onSettled: (_reply, _error, { post }, _ahead, { client }) => {
      void client.invalidateQueries({ queryKey: WALL_KEYS.deleteTimers(post.group_id) });
    },
  });
}

type Cancel = { post: CommunityPost; timer: WallDeleteTimer; vk: VkProxyClient | undefined };

/** Cancels a timer. Tells if it was too late and the post is already deleted. */
export function useCancelWallDeleteTimer() {
  return useMutation({
    meta: { callerTellsError: true },
    mutationFn: async ({ post, timer, vk }: Cancel, { client }) => {
      // A timer that is already gone needs no question, as the user wanted just that. Then
      // `current` below falls back to the timer they saw.
      const isSeen = (now: WallDeleteTimer | undefined) =>
        !now || toMoment(now) === toMoment(timer);
      const current = (await confirmTimer(post, isSeen, 'Отменить таймер')) ?? timer;
      // True if the timer is overdue or due within a minute by the service's clock: at 12:00:00,
      // one for 12:00:30 counts and one for 12:05:00 doesn't.
      let mayHaveFired = Date.parse(current.delete_at) < serviceNow() + 60_000;
      // `undefined` means that the same timer is still active, so it hasn't been cancelled.
      // Another active timer means that someone has replaced it, which is reported as an error.
      const findEnded = async () => {
        const active = await fetchActiveTimer(post);
        if (active?.id === current.id) return undefined;
        if (active) throw new DoneOtherwiseError(describeTimer(active));
        // With no active timer left, it may have been cancelled or have gone off, so the post must
        // be looked up.
        mayHaveFired = true;
        return true;
      };
      await verifyWrite<unknown>(api.delete(`${PATH}/${current.id}`), findEnded, {
        // It is refused once the timer has gone off.
        isUncertain: (error) => !isCancel(error),
      });
      // VK is asked only if the timer may have gone off. False also covers the case that VK gave
      // no answer, so it doesn't prove that the post exists.
      return { isPostGone: mayHaveFired && (await isPostDeleted(client, vk, post)) };
    },
    onSuccess: (_result, { post }, _ahead, { client }) => {
      // Makes `isTimerActive` false for the post's timers at once, before the list is loaded
      // again.
      changeCached<WallDeleteTimer[]>(client, WALL_KEYS.deleteTimers(post.group_id), (timers) =>
        timers.map((each) => (isForPost(post)(each) ? { ...each, status: 'canceled' } : each)),
      );
    },
    onSettled: (_result, _error, { post }, _ahead, { client }) => {
      void client.invalidateQueries({ queryKey: WALL_KEYS.deleteTimers(post.group_id) });
    },
  });
}

/** Removes from the cached wall the posts that expired timers have deleted. */
export async function removePostsOfDueTimers(
  cache: QueryClient,
  vk: VkProxyClient,
  groupId: string,
  due: WallDeleteTimer[],
) {
  const { posts } = await fetchPostsByIds(vk, groupId, due);
  const existing = new Set(posts.map(getPostKey));
  // Timers call the post's number `post_id`, but `getPostKey` expects `id`. If the fetch above
  // throws, nothing is removed, so a failed request can't pass for deleted posts.
  const deleted = due
    .map(({ owner_id, post_id }) => ({ owner_id, id: post_id }))
    .filter((ref) => !existing.has(getPostKey(ref)));
  // An empty list would still refresh the wall's queries and fire `postsDeleted` for nothing.
  if (deleted.length > 0) removeCachedPosts(cache, groupId, deleted);
  await cache.invalidateQueries({ queryKey: WALL_KEYS.deleteTimers(groupId) });
}
