import type { GarageItem } from '@/records/posts/garage';
import type { DayMap } from './buildDayMap';
import {
  type CalendarEntry,
  type CalendarFilter,
  type CalendarFilters,
  getCategories,
  isFailed,
} from './CalendarEntry';
import type { DayKey } from './calendarDays';

export type CalendarList = {
  /** Latest day first, and within a day latest post first. */
  days: { day: DayKey; entries: CalendarEntry[] }[];
  /** Items that have no time yet. */
  floating: GarageItem[];
  /** How many posts each filter would leave. */
  counts: Record<CalendarFilter, number>;
  /** Posts with a time that the filters hide. */
  hidden: number;
  /** All posts with a time, also hidden ones. */
  total: number;
};

function getTime(entry: CalendarEntry): number {
  const time = entry.kind === 'vk' ? entry.post.date : entry.item.scheduled_at;
  return Date.parse(time ?? '') || 0;
}

/** The filtered posts of the chosen day, or of all days. */
export function listDays(
  dayMap: DayMap,
  chosenDay: DayKey | null,
  filters: CalendarFilters,
): CalendarList {
  const counts = { suggested: 0, pending: 0, timer: 0, ad: 0 };
  const days: CalendarList['days'] = [];
  const floating: GarageItem[] = [];
  let hidden = 0;
  let total = 0;
  const keys = chosenDay ? [chosenDay] : [...dayMap.keys()].sort().reverse();

  for (const day of keys) {
    const shown: CalendarEntry[] = [];
    for (const entry of dayMap.get(day) ?? []) {
      if (entry.kind === 'local' && !entry.item.scheduled_at) {
        floating.push(entry.item);
        continue;
      }
      total += 1;
      const categories = getCategories(entry);
      for (const category of categories) counts[category] += 1;
      const isOpen = filters.size === 0 || categories.some((category) => filters.has(category));
      if (isOpen || isFailed(entry)) shown.push(entry);
      else hidden += 1;
    }
    shown.sort((a, b) => getTime(b) - getTime(a));
    if (shown.length > 0) days.push({ day, entries: shown });
  }
  return { days, floating, counts, hidden, total };
}
