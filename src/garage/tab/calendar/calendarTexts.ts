import { cutText } from '@/text/cutText';
import { formatTimeLabel } from '@/ui/text/dateLabels';
import { type DayKey, dateKey, getWeekCells, getWeekStart, keyToDate } from './calendarDays';

export const WEEKDAY_HEADS = ['Пн', 'Вт', 'Ср', 'Чт', 'Пт', 'Сб', 'Вс'];

const MONTHS = [
  'Январь',
  'Февраль',
  'Март',
  'Апрель',
  'Май',
  'Июнь',
  'Июль',
  'Август',
  'Сентябрь',
  'Октябрь',
  'Ноябрь',
  'Декабрь',
];
const MONTHS_OF_DAY = [
  'января',
  'февраля',
  'марта',
  'апреля',
  'мая',
  'июня',
  'июля',
  'августа',
  'сентября',
  'октября',
  'ноября',
  'декабря',
];
const WEEKDAYS = [
  'воскресенье',
  'понедельник',
  'вторник',
  'среда',
  'четверг',
  'пятница',
  'суббота',
];

export const dayAndMonth = (date: Date) => `${date.getDate()} ${MONTHS_OF_DAY[date.getMonth()]}`;

export const monthLabel = (date: Date) => `${MONTHS[date.getMonth()]} ${date.getFullYear()}`;

export function weekLabel(date: Date): string {
  const days = getWeekCells(getWeekStart(date));
  return [days[0], days[6]].map((day) => day && dayAndMonth(day)).join(' – ');
}

export function dayLabel(day: DayKey, today: DayKey): string {
  if (day === today) return 'Сегодня';
  const now = keyToDate(today);
  const tomorrow = new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1);
  if (day === dateKey(tomorrow)) return 'Завтра';
  const date = keyToDate(day);
  return `${dayAndMonth(date)}, ${WEEKDAYS[date.getDay()]}`;
}

/** "17 дек · 09:05"; empty without a readable time. */
export function formatDateTime(iso: string | null | undefined): string {
  const date = new Date(iso ?? Number.NaN);
  if (Number.isNaN(date.getTime())) return '';
  const month = MONTHS_OF_DAY[date.getMonth()]?.slice(0, 3);
  return `${date.getDate()} ${month} · ${formatTimeLabel(date)}`;
}

const LONGEST = 50;

export function truncate(text: string | null | undefined): string {
  if (!text) return '—';
  return text.length <= LONGEST ? text : `${cutText(text, LONGEST)}…`;
}
