import { serviceNow } from '@/records/serviceClock';
import {
  localToUTCISO,
  pickerToDatePart,
  pickerToTimePart,
  toDatePart,
  toTimePart,
} from '@/ui/format/scheduleDates';

/** The day ("2027-01-31") and the time ("09:05") that a card shows, in local time; either may be missing. */
export type CardTimer = { day: string; time: string };

/** What the card shows after a pick, and the time to save; null if it has passed. */
type Picked = { timer: CardTimer; scheduledAt: string | null };

export const toCardTimer = (scheduledAt: string | null): CardTimer => ({
  day: toDatePart(scheduledAt),
  time: toTimePart(scheduledAt),
});

/** Without a time yet, takes the next full hour. */
export function pickDay(timer: CardTimer, day: Date, now = new Date(serviceNow())): Picked {
  const nextHour = new Date(now);
  nextHour.setHours(now.getHours() + 1, 0);
  const picked = { ...timer, day: pickerToDatePart(day) };
  return completePick(picked, { ...picked, time: timer.time || pickerToTimePart(nextHour) }, now);
}

/** Without a day yet, takes today. */
export function pickTime(timer: CardTimer, time: Date, now = new Date(serviceNow())): Picked {
  const picked = { ...timer, time: pickerToTimePart(time) };
  return completePick(picked, { ...picked, day: timer.day || pickerToDatePart(now) }, now);
}

/** A time in the past isn't saved, but stays on the card as picked, so that the next pick can correct it. */
function completePick(picked: CardTimer, completed: CardTimer, now: Date): Picked {
  const scheduledAt = localToUTCISO(completed.day, completed.time);
  return Date.parse(scheduledAt) > now.getTime()
    ? { timer: completed, scheduledAt }
    : { timer: picked, scheduledAt: null };
}

/** The initial value of the picker. */
export function pickerStart({ day, time }: CardTimer, now = new Date(serviceNow())): Date {
  return new Date(localToUTCISO(day || pickerToDatePart(now), time || pickerToTimePart(now)));
}
