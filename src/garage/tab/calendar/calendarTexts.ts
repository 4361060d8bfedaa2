import { getVisibleText } from '@/text/parseContentText';
import { cutText } from '@/ui/format/cutText';
import { dayAndMonth, formatDate } from '@/ui/format/formatDate';
import { type DayKey, getWeekCells, getWeekStart, keyToDate } from './calendarDays';

export const WEEKDAY_HEADS = ['Пн', 'Вт', 'Ср', 'Чт', 'Пт', 'Сб', 'Вс'];

export function weekLabel(date: Date): string {
  const days = getWeekCells(getWeekStart(date));
  return [days[0], days[6]].map((day) => day && dayAndMonth(day)).join(' – ');
}

export const dayLabel = (day: DayKey, today: DayKey): string =>
  formatDate(keyToDate(day), 'calendarDay', keyToDate(today));

const LONGEST = 50;

export function truncate(text: string | null | undefined): string {
  const shown = getVisibleText((text ?? '').trim(), LONGEST * 2);
  if (!shown) return '—';
  return shown.length <= LONGEST ? shown : `${cutText(shown, LONGEST)}…`;
}
