/*
 * Turns dates into short Russian labels in the device's time zone. `now` is a parameter, so a
 * caller can pass a ticking clock or a fixed time. What lies too far from it falls back to day and
 * month, without a year.
 */
import { pickerToTimePart, two } from './scheduleDates';

const MONTHS = [
  'янв.',
  'февр.',
  'мар.',
  'апр.',
  'мая',
  'июн.',
  'июл.',
  'авг.',
  'сент.',
  'окт.',
  'нояб.',
  'дек.',
];

const dayAndMonth = (date: Date) => `${date.getDate()} ${MONTHS[date.getMonth()]}`;

function daysFromToday(date: Date, now: Date): number {
  // UTC days last exactly 24 hours. Between local midnights there can be 23 or 25 when the clocks
  // change, and the comparisons with 0 and 1 would fail.
  const day = Date.UTC(date.getFullYear(), date.getMonth(), date.getDate());
  const today = Date.UTC(now.getFullYear(), now.getMonth(), now.getDate());
  return (day - today) / 86_400_000;
}

export function formatDateLabel(date: Date, now = new Date()): string {
  const days = daysFromToday(date, now);
  if (days === 0) return 'сегодня';
  return days === 1 ? 'завтра' : dayAndMonth(date);
}

export function formatTimeLabel(date: Date | null | undefined): string {
  return date ? pickerToTimePart(date) : '';
}

export function formatRelativeTime(iso: string | null | undefined, now = new Date()): string {
  const time = Date.parse(iso ?? '');
  if (Number.isNaN(time)) return '';
  // A time ahead of `now` gives a negative number and so reads "только что" too.
  const minutes = Math.floor((now.getTime() - time) / 60_000);
  if (minutes < 1) return 'только что';
  if (minutes < 60) return `${minutes} мин. назад`;
  const hours = Math.floor(minutes / 60);
  return hours < 24 ? `${hours} ч. назад` : dayAndMonth(new Date(time));
}

/** "17.03 09:05"; empty without a readable date. */
export function formatVkRowDate(iso: string | null | undefined): string {
  const date = new Date(iso ?? '');
  if (Number.isNaN(date.getTime())) return '';
  return `${two(date.getDate())}.${two(date.getMonth() + 1)} ${formatTimeLabel(date)}`;
}
