import type { z } from 'zod';
import { uniqueBy } from '@/core/uniqueBy';
import { type Authors, buildAuthors, joinAuthors } from './authors';

/** One page of a list that VK hands out by offset. */
export type VkPage<T> = { items: T[]; authors: Authors; total: number; nextOffset: number };

/** The items of VK's reply with their authors; `entry` reads one, and what it can't read is left out. */
export function readVkItems<T extends z.ZodType>(reply: unknown, entry: T) {
  // Some methods answer with a bare list, by the version of VK's interface.
  const { items, profiles, groups } = (
    Array.isArray(reply) ? { items: reply } : (reply ?? {})
  ) as Record<string, unknown>;
  // A hotel's web page must not pass for an empty wall.
  if (!Array.isArray(items)) throw new Error('ВКонтакте ответил непонятно. Попробуйте ещё раз');
  return {
    items: items.flatMap((item): z.output<T>[] => {
      const read = entry.safeParse(item);
      return read.success ? [read.data] : [];
    }),
    authors: buildAuthors(profiles, groups),
  };
}

export const readVkPage = <T extends z.ZodType>(
  reply: unknown,
  entry: T,
  { offset, size }: { offset: number; size: number },
): VkPage<z.output<T>> => ({
  ...readVkItems(reply, entry),
  total: Number((reply as { count?: unknown }).count) || 0,
  nextOffset: offset + size,
});

export const nextVkPage = ({ nextOffset, total }: VkPage<unknown>) =>
  nextOffset < total ? nextOffset : undefined;

/** All that is loaded. */
export const mergeVkPages = <T>(pages: VkPage<T>[], keyOf: (item: T) => string | number) => ({
  items: uniqueBy(
    pages.flatMap(({ items }) => items),
    keyOf,
  ),
  authors: joinAuthors(pages.map(({ authors }) => authors)),
});
