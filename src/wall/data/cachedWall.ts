import type { InfiniteData, QueryClient } from '@tanstack/react-query';
import { changeCached } from '@/core/cache/refetchOutdated';
import { createEvent } from '@/core/events/createEvent';
import { LAST_POST_TIME_PREFIX } from '@/post/lastPost/useLastPostTime';
import { getNextVkOffset } from '@/vk/vkPages';
import { getPostKey, type PostRef } from '@/vk/wallPost';
import type { CommunityPost, WallPage } from './communityPost';
import { WALL_KEYS } from './wallKeys';
import type { PostsByIds } from './wallPosts';

export type WallPages = InfiniteData<WallPage, number>;

/** Removes the post from the pages. VK's offsets behind it shrink by one too. */
function omitPost({ pages, pageParams }: WallPages, post: PostRef): WallPages {
  const key = getPostKey(post);
  let isFound = false;
  return {
    pageParams,
    pages: pages.map((page) => {
      const items = page.items.filter((each) => getPostKey(each) !== key);
      isFound ||= items.length < page.items.length;
      return { ...page, items, nextOffset: page.nextOffset - (isFound ? 1 : 0) };
    }),
  };
}

/** Inserts or replaces a post at its position in VK's order: pinned first, then newest first. */
export function putPost(data: WallPages, post: CommunityPost): WallPages {
  const { pages, pageParams } = omitPost(data, post);
  const isOlder = (each: CommunityPost) => !each.is_pinned && each.date <= post.date;
  const pageWithOlder = post.is_pinned ? 0 : pages.findIndex(({ items }) => items.some(isOlder));
  // A post older than all loaded ones is appended only to a complete wall; otherwise its page will bring it.
  const last = data.pages.at(-1);
  const isOldestOfAll =
    pageWithOlder < 0 && last !== undefined && getNextVkOffset(last) === undefined;
  const pageIndex = isOldestOfAll ? pages.length - 1 : pageWithOlder;
  if (pageIndex < 0) return { pages, pageParams };
  return {
    pageParams,
    pages: pages.map((page, index) => {
      if (index < pageIndex) return page;
      const nextOffset = page.nextOffset + 1;
      if (index > pageIndex) return { ...page, nextOffset };
      const olderIndex = post.is_pinned ? 0 : page.items.findIndex(isOlder);
      const insertAt = olderIndex < 0 ? page.items.length : olderIndex;
      const items = [...page.items.slice(0, insertAt), post, ...page.items.slice(insertAt)];
      return { ...page, items, nextOffset };
    }),
  };
}

export function deletePost(data: WallPages, post: PostRef): WallPages {
  const countPosts = (pages: WallPage[]) =>
    pages.reduce((count, { items }) => count + items.length, 0);
  const { pages, pageParams } = omitPost(data, post);
  // If the pages don't hold the post, VK's total may already exclude it.
  const deleted = countPosts(data.pages) > countPosts(pages) ? 1 : 0;
  return { pageParams, pages: pages.map((page) => ({ ...page, total: page.total - deleted })) };
}

/** Also unpins the previously pinned post, as VK does. */
export function putPinnedPost(data: WallPages, post: CommunityPost): WallPages {
  const others = data.pages
    .flatMap(({ items }) => items)
    .filter((each) => each.is_pinned && getPostKey(each) !== getPostKey(post));
  const unpinned = others.reduce(
    (pages, { is_pinned: _, ...other }) => putPost(pages, other),
    data,
  );
  return putPost(unpinned, post);
}

/**
 * Applies a change that VK has confirmed to the cached wall. A refetch would be slow, because it loads
 * all pages again.
 */
function updateCachedWall(
  cache: QueryClient,
  groupId: string,
  change: (data: WallPages) => WallPages,
) {
  const queryKey = WALL_KEYS.posts(groupId);
  const state = cache.getQueryState(queryKey);
  const isRefreshing = state?.fetchStatus === 'fetching' && !state.fetchMeta?.fetchMore;
  changeCached(cache, queryKey, change);
  if (isRefreshing) void cache.invalidateQueries({ queryKey, exact: true });
  for (const queryKey of [WALL_KEYS.postsByIds(groupId), WALL_KEYS.previews(groupId)]) {
    void cache.invalidateQueries({ queryKey });
  }
}

/** Fires for posts that have disappeared from the wall, whoever deleted them. */
export const postsDeleted = createEvent<[readonly PostRef[]]>();

export function removeCachedPosts(
  cache: QueryClient,
  groupId: string,
  deleted: readonly PostRef[],
) {
  updateCachedWall(cache, groupId, (data) => deleted.reduce(deletePost, data));
  void cache.invalidateQueries({ queryKey: LAST_POST_TIME_PREFIX });
  postsDeleted.fire(deleted);
}

/** Fires with the latest version of a post that the app has changed: no list may hold it, if it is an old one. */
export const postChanged = createEvent<[CommunityPost]>();

/** Shows a post as it is on the wall now in all cached lists; `undefined` if it is gone. */
export function updateCachedPost(
  cache: QueryClient,
  post: CommunityPost,
  now: CommunityPost | undefined,
) {
  const isChanged = (each: CommunityPost) => getPostKey(each) === getPostKey(post);
  const lists = cache.getQueryCache().findAll({ queryKey: WALL_KEYS.postsByIds(post.group_id) });
  for (const { queryKey } of lists) {
    changeCached<PostsByIds>(cache, queryKey, (data) => ({
      ...data,
      posts: data.posts.flatMap((each) => (isChanged(each) ? (now ?? []) : each)),
    }));
  }
  if (!now) return removeCachedPosts(cache, post.group_id, [post]);
  postChanged.fire(now);
  updateCachedWall(cache, post.group_id, (data) =>
    now.is_pinned ? putPinnedPost(data, now) : putPost(data, now),
  );
}

/** Called once a post's comments are loaded, whose number is newer than the count in the cached wall. */
export function updateCachedCommentCount(
  cache: QueryClient,
  groupId: string,
  { owner_id, id }: PostRef,
  count: number,
) {
  const withNewCount = (post: CommunityPost): CommunityPost =>
    post.id === id && post.owner_id === owner_id && post.comments.count !== count
      ? { ...post, comments: { ...post.comments, count } }
      : post;
  changeCached<WallPages>(cache, WALL_KEYS.posts(groupId), (data) => ({
    ...data,
    pages: data.pages.map((page) => ({ ...page, items: page.items.map(withNewCount) })),
  }));
}
