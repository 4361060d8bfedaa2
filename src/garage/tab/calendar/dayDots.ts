import { type CalendarEntry, type CalendarFilters, isFailed, isFloating } from './CalendarEntry';

export type DayDot = 'suggested' | 'failed' | 'timer' | 'ad' | 'hidden';

/**
 * The dots under a day, one for each kind of post. Failed ones show whatever the filters are. A day that looks free only
 * because of the filters, or of the search and the filter above the calendar (`all` are the posts without them), has a
 * dot for what is hidden.
 */
export function dayDots(
  entries: CalendarEntry[],
  filters: CalendarFilters,
  all = entries,
): DayDot[] {
  const isOpen = (key: 'suggested' | 'timer' | 'ad') => filters.size === 0 || filters.has(key);
  const isSuggested = (entry: CalendarEntry) =>
    entry.kind === 'vk' && entry.post.source === 'suggested';
  const isTimed = (entry: CalendarEntry) => !isFloating(entry) && !isSuggested(entry);

  const dots: DayDot[] = [];
  if (isOpen('suggested') && entries.some(isSuggested)) dots.push('suggested');
  if (entries.some((entry) => isFailed(entry) && !isFloating(entry))) dots.push('failed');
  else if (isOpen('timer') && entries.some(isTimed)) dots.push('timer');
  if (isOpen('ad') && entries.some((entry) => entry.kind === 'local' && entry.item.is_ad)) {
    dots.push('ad');
  }
  return dots.length === 0 && !all.every(isFloating) ? ['hidden'] : dots;
}
