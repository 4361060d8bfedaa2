import { skipToken, useInfiniteQuery } from '@tanstack/react-query';
import { z } from 'zod';
import type { VkProxyClient } from '@/core/service/vkProxy';
import { lazyObject } from '@/records/lazyObject';
import { counter, list, optional, whole, words } from './vkFields';
import { mergeVkPages, nextVkPage, readVkPage } from './vkPages';
import { type PostRef, VkAttachmentSchema } from './wallPost';

const PAGE_SIZE = 50;

const written = () => ({
  id: z.int(),
  from_id: whole(),
  /** In Unix seconds. */
  date: whole(),
  text: words(),
  attachments: list(VkAttachmentSchema),
  likes: counter(),
  reply_to_user: optional(z.int()),
});

/** A comment under a post, with the beginning of its thread. */
export const WallCommentSchema = lazyObject(() => ({
  ...written(),
  thread: z
    .object({ count: whole(), items: list(z.object(written())) })
    .catch({ count: 0, items: [] }),
}));
export type WallComment = z.output<typeof WallCommentSchema>;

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
