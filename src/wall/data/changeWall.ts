import type { InfiniteData, QueryClient } from '@tanstack/react-query';
import { createEvent } from '@/core/events/createEvent';
import { LAST_POST_TIME_PREFIX } from '@/post/lastPost/useLastPostTime';
import { getNextVkOffset } from '@/vk/vkPages';
import { getPostKey, type PostRef } from '@/vk/wallPost';
import type { CommunityPost, WallPage } from './communityPost';
import { WALL_KEYS } from './wallKeys';

export type WallPages = InfiniteData<WallPage, number>;

/** What follows the post moves up on VK's side too, so the next page begins earlier. */
function withoutPost({ pages, pageParams }: WallPages, post: PostRef): WallPages {
  const key = getPostKey(post);
  let isGone = false;
  return {
    pageParams,
    pages: pages.map((page) => {
      const items = page.items.filter((each) => getPostKey(each) !== key);
      isGone ||= items.length < page.items.length;
      return { ...page, items, nextOffset: page.nextOffset - (isGone ? 1 : 0) };
    }),
  };
}

/** The loaded pages with the post as it is now, where VK shows it: pinned first, then by time. */
export function withPost(data: WallPages, post: CommunityPost): WallPages {
  const { pages, pageParams } = withoutPost(data, post);
  const isAfter = (each: CommunityPost) => !each.is_pinned && each.date <= post.date;
  const found = post.is_pinned ? 0 : pages.findIndex(({ items }) => items.some(isAfter));
  // An older one than all that is loaded comes with its own page, if there are more to come.
  const last = data.pages.at(-1);
  const isOldest = found < 0 && last !== undefined && getNextVkOffset(last) === undefined;
  const place = isOldest ? pages.length - 1 : found;
  if (place < 0) return { pages, pageParams };
  return {
    pageParams,
    pages: pages.map((page, index) => {
      if (index < place) return page;
      const nextOffset = page.nextOffset + 1;
      if (index > place) return { ...page, nextOffset };
      const after = post.is_pinned ? 0 : page.items.findIndex(isAfter);
      const at = after < 0 ? page.items.length : after;
      const items = [...page.items.slice(0, at), post, ...page.items.slice(at)];
      return { ...page, items, nextOffset };
    }),
  };
}

export function withDeleted(data: WallPages, post: PostRef): WallPages {
  const countOf = (pages: WallPage[]) =>
    pages.reduce((count, { items }) => count + items.length, 0);
  const { pages, pageParams } = withoutPost(data, post);
  // VK may have left it out of its count before this wall was loaded.
  const gone = countOf(data.pages) > countOf(pages) ? 1 : 0;
  return { pageParams, pages: pages.map((page) => ({ ...page, total: page.total - gone })) };
}

/** VK's order after a pin: one post is pinned at most. */
export function withPinned(data: WallPages, post: CommunityPost): WallPages {
  const others = data.pages
    .flatMap(({ items }) => items)
    .filter((each) => each.is_pinned && getPostKey(each) !== getPostKey(post));
  const unpinned = others.reduce(
    (pages, { is_pinned: _, ...other }) => withPost(pages, other),
    data,
  );
  return withPost(unpinned, post);
}

/** Leaves a wall that is no longer shown its first page: a whole month would be asked for anew with it. */
export function shortenWall(cache: QueryClient, groupId: string | null) {
  const queryKey = WALL_KEYS.posts(groupId);
  const first = ({ pages, pageParams }: WallPages) => ({
    pages: pages.slice(0, 1),
    pageParams: pageParams.slice(0, 1),
  });
  cache.setQueryData<WallPages>(queryKey, (data) => data && first(data), {
    updatedAt: cache.getQueryState(queryKey)?.dataUpdatedAt,
  });
}

/**
 * Shows a change that VK has confirmed without loading the wall anew, which may be a hundred pages long
 * by now.
 */
export async function changeWall(
  cache: QueryClient,
  groupId: string,
  change: (data: WallPages) => WallPages,
) {
  const queryKey = WALL_KEYS.posts(groupId);
  const state = cache.getQueryState(queryKey);
  const isNextPage = Boolean(state?.fetchMeta?.fetchMore);
  const wasRefreshing = state?.fetchStatus === 'fetching' && !isNextPage;
  // What is on its way was asked for before the change. A next page is asked for again by the list.
  await cache.cancelQueries({ queryKey, exact: true });
  cache.setQueryData<WallPages>(queryKey, (data) => data && change(data), {
    updatedAt: state?.dataUpdatedAt,
  });
  if (wasRefreshing) void cache.invalidateQueries({ queryKey, exact: true });
  for (const queryKey of [WALL_KEYS.postsByIds(groupId), WALL_KEYS.previews(groupId)]) {
    void cache.invalidateQueries({ queryKey });
  }
}

/** Posts that stand on their wall no longer, whoever or whatever deleted them. */
export const postsGone = createEvent<[readonly PostRef[]]>();

export async function removePosts(cache: QueryClient, groupId: string, gone: readonly PostRef[]) {
  await changeWall(cache, groupId, (data) => gone.reduce(withDeleted, data));
  void cache.invalidateQueries({ queryKey: LAST_POST_TIME_PREFIX });
  postsGone.fire(gone);
}

/** The wall counts a post's comments as of its last load; whoever has just read them knows better. */
export function showCommentCount(
  cache: QueryClient,
  groupId: string,
  { owner_id, id }: PostRef,
  count: number,
) {
  const queryKey = WALL_KEYS.posts(groupId);
  const counted = (post: CommunityPost): CommunityPost =>
    post.id === id && post.owner_id === owner_id && post.comments.count !== count
      ? { ...post, comments: { ...post.comments, count } }
      : post;
  cache.setQueryData<WallPages>(
    queryKey,
    (data) =>
      data && {
        ...data,
        pages: data.pages.map((page) => ({ ...page, items: page.items.map(counted) })),
      },
    { updatedAt: cache.getQueryState(queryKey)?.dataUpdatedAt },
  );
}
