import { getVisibleText } from '@/text/parseContentText';
import { cutText } from '@/ui/format/cutText';
import { dayAndMonth, formatDate } from '@/ui/format/formatDate';
import { type DayKey, getWeekCells, getWeekStart, keyToDate } from './calendarDays';

export const WEEKDAY_HEADS = ['Пн', 'Вт', 'Ср', 'Чт', 'Пт', 'Сб', 'Вс'];

const WEEKDAYS = [
  'воскресенье',
  'понедельник',
  'вторник',
  'среда',
  'четверг',
  'пятница',
  'суббота',
];

export function weekLabel(date: Date): string {
  const days = getWeekCells(getWeekStart(date));
  return [days[0], days[6]].map((day) => day && dayAndMonth(day)).join(' – ');
}

export function dayLabel(day: DayKey, today: DayKey): string {
  const date = keyToDate(day);
  const label = formatDate(date, 'longDay', keyToDate(today));
  return /^\d/.test(label)
    ? `${label}, ${WEEKDAYS[date.getDay()]}`
    : `${label[0]?.toUpperCase()}${label.slice(1)}`;
}

const LONGEST = 50;

export function truncate(text: string | null | undefined): string {
  const shown = getVisibleText((text ?? '').trim(), LONGEST * 2);
  if (!shown) return '—';
  return shown.length <= LONGEST ? shown : `${cutText(shown, LONGEST)}…`;
}
