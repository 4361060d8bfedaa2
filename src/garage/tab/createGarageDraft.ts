import type { GarageScope } from '@/garage/data/scope/garageScope';
import { defaultFutureLocal } from '@/ui/format/scheduleDates';

/** The moment proposed for a new record of a calendar day: its noon, or a later hour once noon has passed. */
export function proposedTime(day: string): string {
  const noon = `${day}T12:00:00`;
  if (new Date(noon) > new Date()) return noon;
  const { dateStr, timeStr } = defaultFutureLocal();
  return `${dateStr}T${timeStr}:00`;
}

/** A new record from the garage: a team's opens at once, one's own may wait until its communities are known. */
export function createGarageDraft(
  scope: GarageScope,
  day: string | undefined,
  openComposer: (text?: string, scheduledAt?: string) => void,
  create: (day?: string) => void,
): void {
  if (scope.kind === 'shared') openComposer(undefined, day && proposedTime(day));
  else create(day);
}
