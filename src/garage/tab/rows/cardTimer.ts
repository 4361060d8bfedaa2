import { serviceNow } from '@/records/serviceClock';
import {
  localToUTCISO,
  PAST_SCHEDULE_ERROR,
  pickerToDatePart,
  pickerToTimePart,
  toDatePart,
  toTimePart,
} from '@/ui/format/scheduleDates';

/**
 * The day ("2027-01-31") and the time ("09:05") that a card shows, in local time; either may be missing. A half counts as
 * chosen from when the user has picked it until the timer is saved.
 */
type CardTimer = {
  day: string;
  time: string;
  isDayChosen?: boolean;
  isTimeChosen?: boolean;
};

/** What the card shows after a pick, with the time to save, or why it can't be saved yet. */
export type Picked = { timer: CardTimer } & ({ scheduledAt: string } | { problem: string });

/** Whoever still has to choose the other half of the moment may take this long. */
const CHOOSING_MS = 2 * 60_000;

export const toCardTimer = (scheduledAt: string | null): CardTimer => ({
  day: toDatePart(scheduledAt),
  time: toTimePart(scheduledAt),
});

/** Without a time yet, takes the next full hour. `stored` is when the post goes out as long as nothing is saved. */
export function pickDay(
  timer: CardTimer,
  day: Date,
  stored: string | null,
  now = new Date(serviceNow()),
): Picked {
  const nextHour = new Date(now);
  nextHour.setHours(now.getHours() + 1, 0);
  const picked = { ...timer, day: pickerToDatePart(day), isDayChosen: true };
  const moment = localToUTCISO(picked.day, timer.time || pickerToTimePart(nextHour));
  return completePick(picked, moment, stored, now);
}

/** Without a day yet, takes today. */
export function pickTime(
  timer: CardTimer,
  time: Date,
  stored: string | null,
  now = new Date(serviceNow()),
): Picked {
  const picked = { ...timer, time: pickerToTimePart(time), isTimeChosen: true };
  const moment = localToUTCISO(timer.day || pickerToDatePart(now), picked.time);
  return completePick(picked, moment, stored, now);
}

/**
 * A time in the past isn't saved, but stays on the card as picked, so that the next pick can correct it. Nor is one
 * that is only minutes away while the user hasn't chosen both halves: the post would go out meanwhile.
 */
function completePick(
  picked: CardTimer,
  scheduledAt: string,
  stored: string | null,
  now: Date,
): Picked {
  const left = Date.parse(scheduledAt) - now.getTime();
  if (left <= 0) return { timer: picked, problem: PAST_SCHEDULE_ERROR };
  const timer = toCardTimer(scheduledAt);
  const storedLeft = Date.parse(stored ?? '') - now.getTime();
  // Unsaved, the post would go out in the same minute, or even sooner.
  const isPutOff = storedLeft > 0 && storedLeft < left + 60_000;
  const isChosen = picked.isDayChosen && picked.isTimeChosen;
  if (isChosen || isPutOff || left >= CHOOSING_MS) return { timer, scheduledAt };
  const missing = picked.isDayChosen ? 'время' : 'день';
  return {
    timer: picked,
    problem: `Выберите и ${missing}: до ${timer.time} остались минуты`,
  };
}

/** The initial value of the picker. */
export function pickerStart({ day, time }: CardTimer, now = new Date(serviceNow())): Date {
  return new Date(localToUTCISO(day || pickerToDatePart(now), time || pickerToTimePart(now)));
}
