import { serviceNow } from '@/records/serviceClock';
import { twoDigits } from './formatNumber';

export const INVALID_SCHEDULE_ERROR = 'Некорректная дата или время';
export const PAST_SCHEDULE_ERROR = 'Это время уже прошло. Выберите другое.';

/** A moment on the clock of the phone: "2026-03-04" and "15:00". */
export type LocalTime = { dateStr: string; timeStr: string };

export function pickerToDatePart(date: Date): string {
  return `${String(date.getFullYear()).padStart(4, '0')}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;
}

export function pickerToTimePart(date: Date): string {
  return `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`;
}

/** A random full hour later today, between 08:00 and 22:00, or in the evening one of the next morning. */
export function defaultFutureLocal(now: Date | number = serviceNow()): LocalTime {
  const day = new Date(now);
  let first = Math.max(8, day.getHours() + 1);
  let last = 22;
  if (first > 22) {
    day.setDate(day.getDate() + 1);
    first = 8;
    last = 12;
  }
  const hour = first + Math.floor(Math.random() * (last - first + 1));
  return { dateStr: pickerToDatePart(day), timeStr: `${twoDigits(hour)}:00` };
}

export function localToUTCISO(dateStr: string, timeStr: string): string {
  const [year, month, day] = dateStr.split('-').map(Number);
  const [hour, minute] = timeStr.split(':').map(Number);
  const moment = new Date(
    year ?? Number.NaN,
    (month ?? Number.NaN) - 1,
    day ?? Number.NaN,
    hour ?? Number.NaN,
    minute ?? Number.NaN,
  );
  if (!Number.isNaN(moment.getTime())) return moment.toISOString();
  const hourAlone = /^\d{1,2}$/.test(timeStr) ? `${timeStr.padStart(2, '0')}:00` : timeStr;
  return new Date(`${dateStr}T${hourAlone}:00`).toISOString();
}

export function defaultFutureISO(): string {
  const { dateStr, timeStr } = defaultFutureLocal();
  return localToUTCISO(dateStr, timeStr);
}

/** Rounded up, so that a post for nine o'clock isn't published at 8:59. */
export const secondsUntil = (moment: string, now: number): number =>
  Math.ceil((Date.parse(moment) - now) / 1000);

function localMoment(value: string | null | undefined): Date | null {
  if (!value) return null;
  const moment = new Date(value);
  return Number.isNaN(moment.getTime()) ? null : moment;
}

export function toDatePart(value: string | null | undefined): string {
  const moment = localMoment(value);
  return moment ? pickerToDatePart(moment) : '';
}

export function toTimePart(value: string | null | undefined): string {
  const moment = localMoment(value);
  return moment ? pickerToTimePart(moment) : '';
}

export const toLocalTime = (value: string | null | undefined): LocalTime => ({
  dateStr: toDatePart(value),
  timeStr: toTimePart(value),
});
