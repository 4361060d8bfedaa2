import type { GarageItem } from '@/records/posts/garage';
import { type QueuedVkPost, vkPostId } from '@/records/posts/vkQueue';

/** An item of the garage, or a post that waits in VK. */
export type CalendarEntry =
  { kind: 'local'; item: GarageItem } | { kind: 'vk'; post: QueuedVkPost };

export const CALENDAR_COLORS = {
  suggested: '#ef4444',
  pending: '#eab308',
  timer: '#22c55e',
  ad: '#8b5cf6',
} as const;

export type CalendarFilter = keyof typeof CALENDAR_COLORS;

/** Empty: everything with a day is shown. */
export type CalendarFilters = ReadonlySet<CalendarFilter>;

export const entryKey = (entry: CalendarEntry) =>
  entry.kind === 'local' ? entry.item.id : `vk_${vkPostId(entry.post)}`;

export const isFloating = (entry: CalendarEntry) =>
  entry.kind === 'local' && !entry.item.scheduled_at;

export const isFailed = (entry: CalendarEntry) =>
  entry.kind === 'local' && entry.item.status === 'failed';

export function categoriesOf(entry: CalendarEntry): CalendarFilter[] {
  if (entry.kind === 'vk') return [entry.post.source === 'suggested' ? 'suggested' : 'timer'];
  if (isFloating(entry)) return ['pending'];
  return entry.item.is_ad ? ['timer', 'ad'] : ['timer'];
}
