import type { PostReach } from '@/records/vk/vk';
import { getPostKey } from '@/vk/wallPost';
import type { CommunityPost } from '../../data/communityPost';
import type { WallDeleteTimer } from '../../data/deleteTimers';
import { type PeriodDays, type SortMode, sortOf } from './wallSorts';

const DAY = 86_400;

export type WallView = { sortMode: SortMode; periodDays: PeriodDays; searchQuery: string };

type Input = WallView & {
  /** In VK's order. */
  posts: CommunityPost[];
  /** The active ones, in the service's order. */
  timers: WallDeleteTimer[];
  postsWithTimer: CommunityPost[];
  figures: ReadonlyMap<number, PostReach>;
  now: Date;
};

/** The first moment of the period, in Unix seconds. */
export const periodStart = (days: PeriodDays, now: Date) =>
  Math.floor(now.getTime() / 1000) - days * DAY;

/** What the wall shows, and how many posts of the period stand last because VK has told no figures. */
export function buildWallList(input: Input): { posts: CommunityPost[]; withoutFigures: number } {
  const { posts, withoutFigures } = ordered(input);
  const { searchQuery } = input;
  if (searchQuery.trim() === '') return { posts, withoutFigures };
  const wanted = searchQuery.toLowerCase();
  const found = posts.filter(({ text }) => text.toLowerCase().includes(wanted));
  return { posts: found, withoutFigures };
}

function ordered({ posts, timers, postsWithTimer, figures, sortMode, periodDays, now }: Input) {
  if (sortMode === 'new') return { posts, withoutFigures: 0 };
  if (sortMode === 'delete_timer') {
    const known = new Map([...posts, ...postsWithTimer].map((post) => [getPostKey(post), post]));
    const timed = timers.flatMap(
      ({ owner_id, post_id }) => known.get(getPostKey({ owner_id, id: post_id })) ?? [],
    );
    return { posts: timed, withoutFigures: 0 };
  }
  const { counter, figure } = sortOf(sortMode);
  const start = periodStart(periodDays, now);
  // A post that VK keeps silent about was not seen by nobody: it stands below those that are known.
  const rankOf = (post: CommunityPost) =>
    counter ? post[counter].count : ((figure && figures.get(post.id)?.[figure]) ?? -1);
  const valued = posts
    .filter(({ date }) => date >= start)
    .map((post) => ({ post, value: rankOf(post) }))
    .sort((a, b) => b.value - a.value);
  return {
    posts: valued.map(({ post }) => post),
    withoutFigures: valued.filter(({ value }) => value < 0).length,
  };
}
