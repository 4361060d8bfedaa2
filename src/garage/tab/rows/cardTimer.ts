import { serviceNow } from '@/records/serviceClock';
import {
  localToUTCISO,
  PAST_SCHEDULE_ERROR,
  pickerToDatePart,
  pickerToTimePart,
  toDatePart,
  toTimePart,
} from '@/ui/format/scheduleDates';

/** The day ("2027-01-31") and the time ("09:05") that a card shows, in local time; either may be missing. */
export type CardTimer = { day: string; time: string };

/** What the card shows after a pick, with the time to save, or why it can't be saved yet. */
export type Picked = { timer: CardTimer } & ({ scheduledAt: string } | { problem: string });

/** Whoever still has to choose the other half of the moment may take this long. */
const CHOOSING_MS = 15 * 60_000;

export const toCardTimer = (scheduledAt: string | null): CardTimer => ({
  day: toDatePart(scheduledAt),
  time: toTimePart(scheduledAt),
});

/** Without a time yet, takes the next full hour. */
export function pickDay(timer: CardTimer, day: Date, now = new Date(serviceNow())): Picked {
  const nextHour = new Date(now);
  nextHour.setHours(now.getHours() + 1, 0);
  const picked = { ...timer, day: pickerToDatePart(day) };
  const completed = { ...picked, time: timer.time || pickerToTimePart(nextHour) };
  // A time stands alone only after it was picked and not saved.
  const isTimePicked = timer.time !== '' && timer.day === '';
  return completePick(picked, completed, now, isTimePicked ? undefined : 'время');
}

/** Without a day yet, takes today. */
export function pickTime(timer: CardTimer, time: Date, now = new Date(serviceNow())): Picked {
  const picked = { ...timer, time: pickerToTimePart(time) };
  const completed = { ...picked, day: timer.day || pickerToDatePart(now) };
  return completePick(picked, completed, now, timer.day ? undefined : 'день');
}

/**
 * A time in the past isn't saved, but stays on the card as picked, so that the next pick can correct it. Nor is one
 * that is only minutes away while the user hasn't chosen its other half (`missing`): the post would go out meanwhile.
 */
function completePick(
  picked: CardTimer,
  completed: CardTimer,
  now: Date,
  missing?: string,
): Picked {
  const scheduledAt = localToUTCISO(completed.day, completed.time);
  const left = Date.parse(scheduledAt) - now.getTime();
  if (left <= 0) return { timer: picked, problem: PAST_SCHEDULE_ERROR };
  return missing && left < CHOOSING_MS
    ? { timer: picked, problem: `Выберите и ${missing}: до ${completed.time} остались минуты` }
    : { timer: completed, scheduledAt };
}

/** The initial value of the picker. */
export function pickerStart({ day, time }: CardTimer, now = new Date(serviceNow())): Date {
  return new Date(localToUTCISO(day || pickerToDatePart(now), time || pickerToTimePart(now)));
}
