import type { GarageTimerEntry } from './GarageListRow';
import { sortByTime } from './sortByTime';

function timeOf(entry: GarageTimerEntry): string | null | undefined {
  if (entry.kind === 'vk') return entry.data.date;
  return entry.kind === 'local' ? entry.data.scheduled_at : entry.items[0]?.scheduled_at;
}

/** Earliest first; what has no time comes before everything else. */
export function sortGarageTimers(entries: GarageTimerEntry[]): GarageTimerEntry[] {
  return sortByTime(entries, timeOf);
}
