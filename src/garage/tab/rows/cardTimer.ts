import {
  localToUTCISO,
  pickerToDatePart,
  pickerToTimePart,
  toDatePart,
  toTimePart,
} from '@/ui/format/scheduleDates';

/** The day ("2027-01-31") and the time ("09:05") that a card shows, in local time; either may be missing. */
export type CardTimer = { day: string; time: string };

/** What the card shows after a pick, and the moment to send; none for a time already past. */
type Picked = { timer: CardTimer; scheduledAt: string | null };

export const cardTimerOf = (scheduledAt: string | null): CardTimer => ({
  day: toDatePart(scheduledAt),
  time: toTimePart(scheduledAt),
});

/** A day without a time is planned for the next full hour. */
export function pickDay(timer: CardTimer, day: Date, now = new Date()): Picked {
  const nextHour = new Date(now);
  nextHour.setHours(now.getHours() + 1, 0);
  const picked = { ...timer, day: pickerToDatePart(day) };
  return complete(picked, { ...picked, time: timer.time || pickerToTimePart(nextHour) }, now);
}

/** A time without a day means today. */
export function pickTime(timer: CardTimer, time: Date, now = new Date()): Picked {
  const picked = { ...timer, time: pickerToTimePart(time) };
  return complete(picked, { ...picked, day: timer.day || pickerToDatePart(now) }, now);
}

/** Past moments are kept on the card as picked, so that the next pick completes them. */
function complete(picked: CardTimer, whole: CardTimer, now: Date): Picked {
  const scheduledAt = localToUTCISO(whole.day, whole.time);
  return Date.parse(scheduledAt) > now.getTime()
    ? { timer: whole, scheduledAt }
    : { timer: picked, scheduledAt: null };
}

/** The moment at which a picker opens. */
export function pickerStart({ day, time }: CardTimer, now = new Date()): Date {
  return new Date(localToUTCISO(day || pickerToDatePart(now), time || pickerToTimePart(now)));
}
