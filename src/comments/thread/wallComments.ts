import { skipToken, useInfiniteQuery } from '@tanstack/react-query';
import { VkApiError } from '@/core/api/VkApiError';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { fetchPageWithoutGap } from '@/core/cache/fetchPageWithoutGap';
import { type WallComment, WallCommentSchema } from '@/records/vk/vk';
import { getNextVkOffset, mergeVkPages, readVkItems, readVkPage } from '@/vk/vkPages';
import type { PostRef } from '@/vk/wallPost';

const PAGE_SIZE = 50;

const getIds = ({ items }: { items: WallComment[] }) => items.map(({ id }) => id);

/** The query key prefix of all posts' comments. */
export const VK_WALL_COMMENTS = ['vk-wall-comments'] as const;

const wallCommentsKey = ({ owner_id, id }: PostRef) => [...VK_WALL_COMMENTS, owner_id, id] as const;

/** The comments under a post with their first answers, the oldest first. */
export function useWallComments(vk: VkProxyClient | undefined, post: PostRef) {
  const { owner_id, id: post_id } = post;
  return useInfiniteQuery({
    queryKey: wallCommentsKey(post),
    queryFn: vk
      ? (context) =>
          fetchPageWithoutGap(
            context,
            async (offset: number) => {
              const reply = await vk.call('wall.getComments', {
                owner_id,
                post_id,
                count: PAGE_SIZE,
                offset,
                extended: 1,
                fields: 'photo_100',
                need_likes: 1,
                sort: 'asc',
                thread_items_count: 10,
              });
              const page = readVkPage(reply, WallCommentSchema, { offset, size: PAGE_SIZE });
              const { current_level_count } = reply as { current_level_count?: unknown };
              // VK's `count` includes answers, but its offsets count top-level comments only.
              return {
                ...page,
                count: page.total,
                total: Number(current_level_count ?? page.total),
              };
            },
            getIds,
          )
      : skipToken,
    initialPageParam: 0,
    getNextPageParam: getNextVkOffset,
    select: ({ pages }) => ({
      ...mergeVkPages(pages, ({ id }) => id),
      count: pages.at(-1)?.count ?? 0,
    }),
    staleTime: 60_000,
  });
}

/** VK's error codes for a missing comment: "invalid parameter" and "not found". */
const NOT_FOUND_CODES = [100, 104];

/** The latest version of a comment, or `undefined` if it was deleted. */
export async function fetchComment(
  vk: VkProxyClient,
  { owner_id, id }: PostRef,
): Promise<WallComment | undefined> {
  try {
    const reply = await vk.call('wall.getComment', { owner_id, comment_id: id });
    return readVkItems(reply, WallCommentSchema).items.find((each) => !each.deleted);
  } catch (error) {
    if (error instanceof VkApiError && NOT_FOUND_CODES.includes(error.code)) return undefined;
    throw error;
  }
}
