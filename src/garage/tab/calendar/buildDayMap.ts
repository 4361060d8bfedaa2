import type { GarageItem } from '@/records/posts/garage';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { withoutManaged } from '../list/withoutManaged';
import type { CalendarEntry } from './CalendarEntry';
import { type DayKey, isoToKey } from './calendarDays';

export type DayMap = ReadonlyMap<DayKey, CalendarEntry[]>;

/** The posts of each day. Posts without a time are put to today; posts with an invalid date are left out. */
export function buildDayMap(
  items: GarageItem[],
  postponed: QueuedVkPost[],
  suggested: QueuedVkPost[],
  today: DayKey,
): DayMap {
  const days = new Map<DayKey, CalendarEntry[]>();
  const put = (day: DayKey | null, entry: CalendarEntry) => {
    if (!day) return;
    const entries = days.get(day);
    if (entries) entries.push(entry);
    else days.set(day, [entry]);
  };

  for (const item of items) {
    put(item.scheduled_at ? isoToKey(item.scheduled_at) : today, { kind: 'local', item });
  }
  for (const post of withoutManaged(postponed, items)) {
    put(isoToKey(post.date), { kind: 'vk', post });
  }
  for (const post of suggested) put(isoToKey(post.date) ?? today, { kind: 'vk', post });
  return days;
}
