import {
  defaultFutureLocal,
  type LocalTime,
  localToUTCISO,
  toLocalTime,
} from '@/ui/format/scheduleDates';

/** When a post goes out by itself. The time stays while the timer is off. */
export type PostTimer = LocalTime & { timerEnabled: boolean };

/** The timer of a post that goes out at this moment; without one it is off, and proposes a time. */
export const toTimer = (moment?: string | null): PostTimer => {
  const stored = toLocalTime(moment);
  return stored.dateStr
    ? { timerEnabled: true, ...stored }
    : { timerEnabled: false, ...defaultFutureLocal() };
};

/** The chosen time in UTC; null without a timer, or if the time is invalid. */
export function scheduledAt({ timerEnabled, dateStr, timeStr }: PostTimer): string | null {
  try {
    return timerEnabled ? localToUTCISO(dateStr, timeStr) : null;
  } catch {
    return null;
  }
}
