import { skipToken, useInfiniteQuery } from '@tanstack/react-query';
import { z } from 'zod';
import { lazyObject } from '@/records/lazyObject';
import { VkAttachmentSchema, VkMessageSchema } from '@/records/vk/vk';
import { getNextVkOffset, mergeVkPages, readVkItems, readVkPage } from '@/vk/vkPages';
import type { Inbox } from './inbox';

const SHORTEST_QUERY = 2;
const PAGE_SIZE = 50;

export const isSearched = (query: string) => query.trim().length >= SHORTEST_QUERY;

/** The messages of a conversation that contain a text, the latest first. */
export function useSearchMessages({ groupId, vk }: Inbox, peer_id: number, query: string) {
  const q = query.trim();
  return useInfiniteQuery({
    queryKey: ['vk-msg-search', groupId, peer_id, q],
    queryFn: isSearched(q)
      ? async ({ pageParam: offset, signal }) => {
          const params = { q, peer_id, count: PAGE_SIZE, offset };
          const reply = await vk.call('messages.search', params, { signal });
          return readVkPage(reply, VkMessageSchema, { offset, size: PAGE_SIZE });
        }
      : skipToken,
    initialPageParam: 0,
    getNextPageParam: getNextVkOffset,
    select: ({ pages }) => mergeVkPages(pages, ({ id }) => id).items,
    staleTime: 30_000,
  });
}

export type MediaType = 'photo' | 'video' | 'doc' | 'link';

const FoundSchema = lazyObject(() => ({ attachment: VkAttachmentSchema }));

/** The attachments of a conversation by kind, newest first. */
export function useHistoryAttachments({ groupId, vk }: Inbox, peer_id: number, type: MediaType) {
  return useInfiniteQuery({
    queryKey: ['vk-msg-attachments', groupId, peer_id, type],
    queryFn: async ({ pageParam, signal }) => {
      const params = {
        peer_id,
        media_type: type,
        count: 30,
        ...(pageParam && { start_from: pageParam }),
      };
      const reply = await vk.call('messages.getHistoryAttachments', params, { signal });
      const { next_from } = NextSchema.parse(reply);
      return { items: readVkItems(reply, FoundSchema).items, next_from };
    },
    initialPageParam: '',
    getNextPageParam: ({ next_from }) => next_from || undefined,
    select: ({ pages }) => pages.flatMap(({ items }) => items.map(({ attachment }) => attachment)),
    staleTime: 30_000,
  });
}

const NextSchema = lazyObject(() => ({ next_from: z.string().catch('') }));
