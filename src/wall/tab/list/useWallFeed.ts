import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent } from 'react';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { useNow } from '@/ui/useNow';
import { joinAuthors, NO_AUTHORS } from '@/vk/authors';
import { getPostKey } from '@/vk/wallPost';
import { shortenWall } from '../../data/changeWall';
import type { CommunityPost } from '../../data/communityPost';
import {
  isTimerActive,
  settleDueTimers,
  useWallDeleteTimers,
  type WallDeleteTimer,
} from '../../data/deleteTimers';
import { usePostsReach } from '../../data/useReach';
import { useWallPosts, useWallPostsByIds } from '../../data/wallPosts';
import { buildWallList, periodStart, type WallView } from './buildWallList';
import { isMetricSort } from './wallSorts';

const SEARCHED_POSTS = 200;

const NO_POSTS: CommunityPost[] = [];

/** Everything that one community's wall shows, loaded as far as the chosen view needs it. */
export function useWallFeed(vk: VkProxyClient | undefined, groupId: string | null, view: WallView) {
  const now = useNow();
  const cache = useQueryClient();
  useEffect(() => () => shortenWall(cache, groupId), [cache, groupId]);
  const wall = useWallPosts(vk, groupId);
  const posts = wall.data?.posts ?? NO_POSTS;
  const reach = usePostsReach(vk, groupId, idsOf(posts));
  const timerList = useWallDeleteTimers(groupId);
  const timers = (timerList.data ?? []).filter(isTimerActive);
  useDueTimers(vk, groupId, timers, now);
  const isTimerView = view.sortMode === 'delete_timer';
  const timed = useWallPostsByIds(vk, groupId, timers, isTimerView);

  const rest = useLoadingOn(wall, posts, view, now);

  const shown = buildWallList({
    ...view,
    posts,
    timers,
    postsWithTimer: timed.data?.posts ?? NO_POSTS,
    figures: reach.data,
    now,
  });
  return {
    wall,
    /** What is with the pages that the view needs and that are not there yet. */
    rest,
    timerList,
    timed,
    reach,
    posts,
    shown,
    authors: joinAuthors([wall.data?.authors ?? NO_AUTHORS, timed.data?.authors ?? NO_AUTHORS]),
    timerOf: ({ owner_id, id }: CommunityPost) =>
      timers.findLast((timer) => timer.owner_id === owner_id && timer.post_id === id),
    /** The post as it is now; as it was when it was pressed once another community's wall is shown. */
    currentOf(pressed: CommunityPost): CommunityPost {
      const isIt = (post: CommunityPost) => getPostKey(post) === getPostKey(pressed);
      return posts.find(isIt) ?? timed.data?.posts.find(isIt) ?? pressed;
    },
    refresh: async () => {
      reach.retry();
      await Promise.all([wall.refetch(), timerList.refetch(), isTimerView && timed.refetch()]);
    },
  };
}

export type WallFeed = ReturnType<typeof useWallFeed>;

const idsOf = (posts: CommunityPost[]) => posts.map(({ id }) => id);

/** Posts whose time has come leave the wall without a reload. */
function useDueTimers(
  vk: VkProxyClient | undefined,
  groupId: string | null,
  timers: WallDeleteTimer[],
  now: Date,
) {
  const cache = useQueryClient();
  const due = timers.filter(({ delete_at }) => Date.parse(delete_at) <= now.getTime());
  const settle = useEffectEvent(() => {
    if (!vk || !groupId || due.length === 0) return;
    // The next minute asks again.
    settleDueTimers(cache, vk, groupId, due).catch(() => {});
  });
  const minute = now.getTime();
  // biome-ignore lint/correctness/useExhaustiveDependencies: once a minute.
  useEffect(() => settle(), [minute]);
}

/**
 * The best of a month is known only once the whole month is loaded, so further pages come by themselves:
 * for a period up to its first day, for a search up to the latest 200 posts.
 */
function useLoadingOn(
  wall: ReturnType<typeof useWallPosts>,
  posts: CommunityPost[],
  { sortMode, periodDays, searchQuery }: WallView,
  now: Date,
): 'none' | 'loading' | 'failed' {
  const oldest = posts.at(-1)?.date ?? Number.POSITIVE_INFINITY;
  const needsMore = isMetricSort(sortMode)
    ? oldest >= periodStart(periodDays, now)
    : sortMode === 'new' && searchQuery.trim() !== '' && posts.length < SEARCHED_POSTS;
  const isFree = wall.hasNextPage && !wall.isFetching;

  const loadOn = useEffectEvent((isNewView: boolean) => {
    // After a failure only the user goes on, by a new view or a press.
    if (needsMore && isFree && (isNewView || !wall.isFetchNextPageError)) {
      void wall.fetchNextPage({ cancelRefetch: false });
    }
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: it runs when one of these has changed.
  useEffect(() => loadOn(true), [sortMode, periodDays, searchQuery]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: it runs when one of these has changed.
  useEffect(() => loadOn(false), [isFree, needsMore]);
  if (!needsMore || !wall.hasNextPage) return 'none';
  return wall.isFetchNextPageError ? 'failed' : 'loading';
}
