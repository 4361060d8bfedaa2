import { formatDate } from '@/ui/format/formatDate';

/** A post that is scheduled or was published close to a given time. */
export type Neighbor = { id: string; text: string | null; datetime: string | null; status: string };

export type Neighbors = { before: Neighbor | null; after: Neighbor | null };

const MINUTE_MS = 60_000;
const TIGHT_MS = 30 * MINUTE_MS;

/** The time between two posts: "1 ч 30 мин". `isTight`: less than half an hour. */
export function gapBetween(earlier: Date, later: Date): { text: string; isTight: boolean } {
  const gap = later.getTime() - earlier.getTime();
  const minutes = Math.round(Math.abs(gap) / MINUTE_MS);
  const [hours, rest] = [Math.floor(minutes / 60), minutes % 60];
  const parts = [hours > 0 && `${hours} ч`, (rest > 0 || hours === 0) && `${rest} мин`];
  return { text: parts.filter(Boolean).join(' '), isTight: gap > 0 && gap < TIGHT_MS };
}

/** Without the date if it is the same day. */
export function neighborTime(moment: Date, slot: Date, now: Date): string {
  const isSameDay = moment.toDateString() === slot.toDateString();
  return formatDate(moment, isSameDay ? 'HH:mm' : 'dd.MM HH:mm', now);
}
