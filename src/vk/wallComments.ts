/*
 * Loads the comments under one post as an infinite query. The first request starts at offset 0,
 * `nextVkPage` gives the later offsets, and `mergeVkPages` joins the loaded pages by comment id
 * for whoever reads the result. Without a VK client nothing is requested.
 */
import { skipToken, useInfiniteQuery } from '@tanstack/react-query';
import type { VkProxyClient } from '@/core/service/vkProxy';
import { WallCommentSchema } from '@/records/vk';
import { mergeVkPages, nextVkPage, readVkPage } from './vkPages';
import type { PostRef } from './wallPost';

const PAGE_SIZE = 50;

/**
 * Both numbers belong in the key: post 5 of wall -1 and post 5 of wall -2 have different comments.
 */
export const wallCommentsKey = ({ owner_id, id }: PostRef) =>
  ['vk-wall-comments', owner_id, id] as const;

/** What is written under a post, the oldest first, fifty at a time. */
export function useWallComments(vk: VkProxyClient | undefined, post: PostRef) {
  const { owner_id, id: post_id } = post;
  return useInfiniteQuery({
    queryKey: wallCommentsKey(post),
    queryFn: vk
      ? async ({ pageParam: offset }) => {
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
          return readVkPage(reply, WallCommentSchema, { offset, size: PAGE_SIZE });
        }
      : skipToken,
    initialPageParam: 0,
    getNextPageParam: nextVkPage,
    select: ({ pages }) => mergeVkPages(pages, ({ id }) => id),
    staleTime: 60_000,
  });
}
