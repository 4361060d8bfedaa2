import { uniqueBy } from '@/core/uniqueBy';
import type { PostReachStats } from '@/records/vk/vk';
import { createTextSearch } from '@/text/createTextSearch';
import { getPostKey } from '@/vk/wallPost';
import type { CommunityPost } from '../../data/communityPost';
import type { WallDeleteTimer } from '../../data/deleteTimers';
import { getSort, type PeriodDays, type SortMode } from './wallSorts';

const DAY = 86_400;

export type WallView = { sortMode: SortMode; periodDays: PeriodDays; searchQuery: string };

type Input = WallView & {
  /** In VK's order: the pinned one first, then the newest. */
  posts: CommunityPost[];
  /** Only active ones, in the server's order. */
  timers: WallDeleteTimer[];
  postsWithTimer: CommunityPost[];
  reachById: ReadonlyMap<number, PostReachStats>;
  now: Date;
};

/** In Unix seconds. */
export const getPeriodStart = (days: PeriodDays, now: Date) =>
  Math.floor(now.getTime() / 1000) - days * DAY;

/** The posts to show, and how many of them are ranked last because VK has no reach statistics for them. */
export function buildWallList(input: Input): { posts: CommunityPost[]; withoutReach: number } {
  const { posts, withoutReach } = sortPosts(input);
  const isFound = createTextSearch(input.searchQuery);
  const getTexts = (post: CommunityPost) => [post, ...post.copy_history].map(({ text }) => text);
  return {
    posts: posts.filter((post) => isFound(post, getTexts(post).join('\n'))),
    withoutReach,
  };
}

function sortPosts({ posts, timers, postsWithTimer, reachById, sortMode, periodDays, now }: Input) {
  if (sortMode === 'new') return { posts, withoutReach: 0 };
  if (sortMode === 'delete_timer') {
    const known = new Map([...posts, ...postsWithTimer].map((post) => [getPostKey(post), post]));
    const timed = timers.flatMap(
      ({ owner_id, post_id }) => known.get(getPostKey({ owner_id, id: post_id })) ?? [],
    );
    return { posts: uniqueBy(timed, getPostKey), withoutReach: 0 };
  }
  const { counter, metric } = getSort(sortMode);
  // Without any reach statistics there is nothing to rank by.
  if (metric && reachById.size === 0) return { posts, withoutReach: 0 };
  const start = getPeriodStart(periodDays, now);
  // Unknown reach isn't zero: such posts rank below the known ones.
  const getRank = (post: CommunityPost) =>
    counter ? post[counter].count : ((metric && reachById.get(post.id)?.[metric]) ?? -1);
  const ranked = posts
    .filter(({ date }) => date >= start)
    .map((post) => ({ post, value: getRank(post) }))
    .sort((a, b) => b.value - a.value);
  return {
    posts: ranked.map(({ post }) => post),
    withoutReach: ranked.filter(({ value }) => value < 0).length,
  };
}
