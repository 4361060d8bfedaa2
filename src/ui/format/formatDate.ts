import { serviceNow } from '@/records/serviceClock';
import { twoDigits } from './formatNumber';

type Form = 'time' | 'day' | 'moment' | 'longDay' | 'month' | 'ago';

/**
 * Formats all dates in the app, in the phone's time zone:
 *
 *     formatDate(post.scheduled_at, 'moment')   завтра в 11:00 · 2 янв в 22:00 · 2 янв 2028 в 22:00
 *     'time'      11:00
 *     'day'       завтра · 2 янв
 *     'longDay'   завтра · 2 января
 *     'month'     Январь 2027
 *     'ago'       только что · 5 мин. назад · 3 ч. назад · вчера · 2 янв
 *
 * No-break spaces keep a number in one line with its word. An invalid date gives an empty text.
 */
export function formatDate(
  value: Date | string | null | undefined,
  form: Form,
  now: Date = new Date(serviceNow()),
): string {
  const date = new Date(value ?? Number.NaN);
  if (Number.isNaN(date.getTime())) return '';
  const time = `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`;
  switch (form) {
    case 'time':
      return time;
    case 'day':
      return formatDay(date, now, SHORT_MONTHS);
    case 'moment':
      return `${formatDay(date, now, SHORT_MONTHS)} в\u00A0${time}`;
    case 'longDay':
      return formatDay(date, now, MONTHS_OF_DAY);
    case 'month':
      return `${MONTHS[date.getMonth()]} ${date.getFullYear()}`;
    case 'ago':
      return formatAgo(date, now);
  }
}

/** "2 января", never "сегодня", for a row of days. */
export const dayAndMonth = (date: Date) => `${date.getDate()} ${MONTHS_OF_DAY[date.getMonth()]}`;

function formatDay(date: Date, now: Date, months: readonly string[]): string {
  const near = NEAR_DAYS[String(daysBetween(now, date))];
  if (near) return near;
  const year = date.getFullYear();
  const day = `${date.getDate()}\u00A0${months[date.getMonth()]}`;
  return year === now.getFullYear() ? day : `${day} ${year}`;
}

function formatAgo(date: Date, now: Date): string {
  const minutes = Math.floor((now.getTime() - date.getTime()) / 60_000);
  if (minutes < 1) return 'только что';
  if (minutes < 60) return `${minutes}\u00A0мин. назад`;
  const hours = Math.floor(minutes / 60);
  return hours < 24 ? `${hours}\u00A0ч. назад` : formatDay(date, now, SHORT_MONTHS);
}

function daysBetween(from: Date, to: Date): number {
  const [start, end] = [from, to].map((date) =>
    Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()),
  ) as [number, number];
  return (end - start) / 86_400_000;
}

const NEAR_DAYS: Record<string, string> = { '-1': 'вчера', '0': 'сегодня', '1': 'завтра' };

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

const SHORT_MONTHS = MONTHS_OF_DAY.map((month) => month.slice(0, 3));
