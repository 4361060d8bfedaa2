import { pickerToDatePart } from '@/ui/format/scheduleDates';

/** A local calendar day as "2026-12-17"; in this form days sort as text. */
export type DayKey = string;

export const dateKey: (date: Date) => DayKey = pickerToDatePart;

export function isoToKey(iso: string | null | undefined): DayKey | null {
  const date = new Date(iso ?? Number.NaN);
  return Number.isNaN(date.getTime()) ? null : dateKey(date);
}

/** At noon, so that daylight saving time can't move it to another day. */
export function keyToDate(key: DayKey): Date {
  const [year = 0, month = 1, day = 1] = key.split('-').map(Number);
  return new Date(year, month - 1, day, 12);
}

const daysFrom = (start: Date, count: number): Date[] =>
  Array.from(
    { length: count },
    (_, index) => new Date(start.getFullYear(), start.getMonth(), start.getDate() + index),
  );

/** The Monday on or before the date. */
export function getWeekStart(date: Date): Date {
  const sinceMonday = (date.getDay() + 6) % 7;
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() - sinceMonday);
}

export const getWeekCells = (start: Date): Date[] => daysFrom(start, 7);

/** Six whole weeks around the month, whatever its length. */
export const getMonthCells = (year: number, month: number): Date[] =>
  daysFrom(getWeekStart(new Date(year, month, 1)), 42);

/** Months since year 0, so that they can be counted across years. */
export const monthIndex = (date: Date): number => date.getFullYear() * 12 + date.getMonth();

/** Keeps the day of the month, or takes the last one of a shorter month. */
export function shiftMonth(date: Date, months: number): Date {
  const lastDay = new Date(date.getFullYear(), date.getMonth() + months + 1, 0).getDate();
  return new Date(
    date.getFullYear(),
    date.getMonth() + months,
    Math.min(date.getDate(), lastDay),
    12,
  );
}
