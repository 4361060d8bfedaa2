/*
 * Moves a date by days and a time of day by minutes, both as strings.
 */
import { pickerToDatePart } from '@/ui/format/scheduleDates';
import { twoDigits } from '@/ui/format/twoDigits';

export function shiftDate(date: string, days: number): string {
  // Noon keeps the day right when the clocks change.
  const day = new Date(`${date}T12:00`);
  day.setDate(day.getDate() + days);
  return pickerToDatePart(day);
}

/** The day stays as it is, also past midnight. */
export function shiftTime(time: string, minutes: number): string {
  const [hour = 0, minute = 0] = time.split(':').map(Number);
  // The remainder can be negative, hence the second one: 00:10 less 30 minutes gives -20, then
  // 1420, which is 23:40.
  const total = (((hour * 60 + minute + minutes) % 1440) + 1440) % 1440;
  return `${twoDigits(Math.floor(total / 60))}:${twoDigits(total % 60)}`;
}
