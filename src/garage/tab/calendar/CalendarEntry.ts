/*
 * Gives the calendar one shape for posts from two sources, and derives from it the list key, the
 * state and the filter categories. The `kind` tag decides which half of an entry may be read. The
 * keys of the color table double as the names of the filters, so adding a color also adds a
 * filter.
 */
import type { GarageItem } from '@/records/posts/garage';
import { type QueuedVkPost, vkPostId } from '@/records/posts/vkQueue';

/** A garage item, or a post in one of VK's queues. */
export type CalendarEntry =
  { kind: 'local'; item: GarageItem } | { kind: 'vk'; post: QueuedVkPost };

export const CALENDAR_COLORS = {
  suggested: '#ef4444',
  pending: '#eab308',
  timer: '#22c55e',
  ad: '#8b5cf6',
} as const;

export type CalendarFilter = keyof typeof CALENDAR_COLORS;

/** Empty: all posts with a time are shown. */
export type CalendarFilters = ReadonlySet<CalendarFilter>;

/**
 * The prefix keeps the keys of VK posts apart from local ids when both stand in one list.
 */
export const entryKey = (entry: CalendarEntry) =>
  entry.kind === 'local' ? entry.item.id : `vk_${vkPostId(entry.post)}`;

export const isFloating = (entry: CalendarEntry) =>
  entry.kind === 'local' && !entry.item.scheduled_at;

export const isFailed = (entry: CalendarEntry) =>
  entry.kind === 'local' && entry.item.status === 'failed';

/**
 * An entry can belong to two categories: an ad with a time gives 'timer' and 'ad', so either
 * filter can match it. An ad without a time gives only 'pending', because that check comes first.
 */
export function getCategories(entry: CalendarEntry): CalendarFilter[] {
  if (entry.kind === 'vk') return [entry.post.source === 'suggested' ? 'suggested' : 'timer'];
  if (isFloating(entry)) return ['pending'];
  return entry.item.is_ad ? ['timer', 'ad'] : ['timer'];
}
