import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useState } from 'react';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { trimToFirstPage } from '@/core/cache/listFreshness';
import { loadNextPage } from '@/ui/list/useNextPage';
import { useNow } from '@/ui/useNow';
import { joinAuthors, NO_AUTHORS } from '@/vk/authors';
import { getPostKey } from '@/vk/wallPost';
import type { CommunityPost } from '../../data/communityPost';
import {
  isTimerActive,
  removePostsOfDueTimers,
  useWallDeleteTimers,
  type WallDeleteTimer,
} from '../../data/deleteTimers';
import { usePostsReach } from '../../data/useReach';
import { WALL_KEYS } from '../../data/wallKeys';
import { useWallPosts, useWallPostsByIds } from '../../data/wallPosts';
import { buildWallList, getPeriodStart, type WallView } from './buildWallList';
import { isMetricSort } from './wallSorts';

/** A search looks through so many posts, and through as many more with each press. */
const SEARCHED_POSTS = 200;

const NO_POSTS: CommunityPost[] = [];
const NO_IDS: number[] = [];

/** A community's wall with its statistics and delete timers, sorted and searched as chosen. */
export function useWallFeed(vk: VkProxyClient | undefined, groupId: string | null, view: WallView) {
  const now = useNow();
  const cache = useQueryClient();
  useEffect(() => () => trimToFirstPage(cache, WALL_KEYS.posts(groupId)), [cache, groupId]);
  const wall = useWallPosts(vk, groupId);
  const posts = wall.data?.posts ?? NO_POSTS;
  const timerList = useWallDeleteTimers(groupId);
  const timers = (timerList.data ?? []).filter(isTimerActive);
  useDueTimers(vk, groupId, timers, now);
  const isTimerView = view.sortMode === 'delete_timer';
  const timed = useWallPostsByIds(vk, groupId, timers, isTimerView);

  const [further, setFurther] = useState({ groupId, posts: 0 });
  const searchedPosts = further.groupId === groupId ? further.posts : 0;
  const missingPages = useLoadMissingPages(wall, posts, view, now, searchedPosts + SEARCHED_POSTS);
  // VK answers three calls a second, and the pages decide what is shown.
  const postIds = missingPages === 'loading' ? NO_IDS : getIds(posts);
  const reach = usePostsReach(vk, groupId, postIds, wall.dataUpdatedAt);
  const isWholeWall = view.sortMode === 'new' && view.searchQuery.trim() === '';

  const shown = buildWallList({
    ...view,
    posts,
    timers,
    postsWithTimer: timed.data?.posts ?? NO_POSTS,
    reachById: reach.data,
    now,
  });
  return {
    /** Scrolling loads further pages of the whole wall only: it would go on endlessly below a few found posts. */
    wall: { ...wall, hasNextPage: wall.hasNextPage && (isWholeWall || missingPages !== 'none') },
    /** Looks through older posts than the search has reached; undefined when there are none. */
    searchFurther:
      wall.hasNextPage && missingPages === 'none'
        ? () => setFurther({ groupId, posts: posts.length })
        : undefined,
    /** The state of the further pages that the sorting or the search needs. */
    missingPages,
    timerList,
    timed,
    reach,
    posts,
    shown,
    authors: joinAuthors([wall.data?.authors ?? NO_AUTHORS, timed.data?.authors ?? NO_AUTHORS]),
    findTimer: ({ owner_id, id }: CommunityPost) =>
      timers.findLast((timer) => timer.owner_id === owner_id && timer.post_id === id),
    /** The post's latest version, or the given one if this wall doesn't hold it. */
    findCurrent(pressed: CommunityPost): CommunityPost {
      const isSamePost = (post: CommunityPost) => getPostKey(post) === getPostKey(pressed);
      return posts.find(isSamePost) ?? timed.data?.posts.find(isSamePost) ?? pressed;
    },
    refresh: async () => {
      reach.retry();
      await Promise.all([wall.refetch(), timerList.refetch(), isTimerView && timed.refetch()]);
    },
  };
}

export type WallFeed = ReturnType<typeof useWallFeed>;

const getIds = (posts: CommunityPost[]) => posts.map(({ id }) => id);

/** Checks the posts whose delete timer has expired, and removes the deleted ones from the cached wall. */
function useDueTimers(
  vk: VkProxyClient | undefined,
  groupId: string | null,
  timers: WallDeleteTimer[],
  now: Date,
) {
  const cache = useQueryClient();
  const due = timers.filter(({ delete_at }) => Date.parse(delete_at) <= now.getTime());
  const removeDuePosts = useEffectEvent(() => {
    if (!vk || !groupId || due.length === 0) return;
    // Retried a minute later.
    removePostsOfDueTimers(cache, vk, groupId, due).catch(() => {});
  });
  const minute = now.getTime();
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs once a minute.
  useEffect(() => removeDuePosts(), [minute]);
}

/**
 * Sorting and search work on the loaded posts, so this loads further pages by itself: the whole period for
 * a ranking, the latest `searchedPosts` for a search.
 */
function useLoadMissingPages(
  wall: ReturnType<typeof useWallPosts>,
  posts: CommunityPost[],
  { sortMode, periodDays, searchQuery }: WallView,
  now: Date,
  searchedPosts: number,
): 'none' | 'loading' | 'failed' {
  const oldest = posts.at(-1)?.date ?? Number.POSITIVE_INFINITY;
  const needsMore = isMetricSort(sortMode)
    ? oldest >= getPeriodStart(periodDays, now)
    : sortMode === 'new' && searchQuery.trim() !== '' && posts.length < searchedPosts;
  const canLoad = wall.hasNextPage && !wall.isFetchingNextPage;

  const loadMissing = useEffectEvent((isNewView: boolean) => {
    // After a failure it continues only when the user changes the view or presses retry.
    if (needsMore && canLoad && (isNewView || !wall.isFetchNextPageError)) {
      void loadNextPage(wall);
    }
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: it runs when one of these has changed.
  useEffect(() => loadMissing(true), [sortMode, periodDays, searchQuery]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: it runs when one of these has changed.
  useEffect(() => loadMissing(false), [canLoad, needsMore]);
  if (!needsMore || !wall.hasNextPage) return 'none';
  return wall.isFetchNextPageError ? 'failed' : 'loading';
}
