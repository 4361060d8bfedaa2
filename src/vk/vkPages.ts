import type { z } from 'zod';
import { type ListOptions, validateListReply } from '@/core/api/validateReply';
import { uniqueBy } from '@/core/uniqueBy';
import { type Authors, buildAuthorMaps, joinAuthors } from './authors';

/** One page of a list that VK paginates by offset. */
export type VkPage<T> = { items: T[]; authors: Authors; total: number; nextOffset: number };

/** The items of VK's reply that match the schema `entry`, and their authors. */
export function readVkItems<T>(reply: unknown, entry: z.ZodType<T>, options?: ListOptions) {
  // Depending on the version of VK's API some methods return a plain array.
  const { items, profiles, groups } = (
    Array.isArray(reply) ? { items: reply } : (reply ?? {})
  ) as Record<string, unknown>;
  // Otherwise the sign-in page of a hotel's network would look like an empty wall.
  if (!Array.isArray(items)) throw new Error('ВКонтакте ответил непонятно. Попробуйте ещё раз');
  return {
    items: validateListReply(items, entry, options),
    authors: buildAuthorMaps(profiles, groups),
  };
}

export const readVkPage = <T>(
  reply: unknown,
  entry: z.ZodType<T>,
  { offset, size }: { offset: number; size: number },
): VkPage<T> => ({
  ...readVkItems(reply, entry, { isFirstPage: offset === 0 }),
  total: Number((reply as { count?: unknown }).count) || 0,
  nextOffset: offset + size,
});

export const getNextVkOffset = ({ nextOffset, total }: VkPage<unknown>) =>
  nextOffset < total ? nextOffset : undefined;

/** The items of all loaded pages, without duplicates. */
export const mergeVkPages = <T>(pages: VkPage<T>[], getKey: (item: T) => string | number) => ({
  items: uniqueBy(
    pages.flatMap(({ items }) => items),
    getKey,
  ),
  authors: joinAuthors(pages.map(({ authors }) => authors)),
});
