import { serviceNow } from '@/records/serviceClock';
import { twoDigits } from './formatNumber';

type Look = {
  /** The words for minutes, hours and days. Without a word for days the date follows after 24 hours. */
  ages?: readonly [minutes: string, hours?: string, days?: string];
  yesterday?: string;
  today?: string;
  tomorrow?: string;
  /** Any other day. */
  date?: string;
  /** Names each other year, not only a later one. */
  hasPastYear?: boolean;
};

const LOOKS = {
  // For messages, and for the names that screen readers read out.
  moment: {
    yesterday: 'вчера в HH:mm',
    today: 'сегодня в HH:mm',
    tomorrow: 'завтра в HH:mm',
    date: 'd MON в HH:mm',
    hasPastYear: true,
  },
  day: {
    yesterday: 'вчера',
    today: 'сегодня',
    tomorrow: 'завтра',
    date: 'd MON',
    hasPastYear: true,
  },
  garage: { today: 'сегодня в HH:mm', tomorrow: 'завтра в HH:mm', date: 'd MMM в HH:mm' },
  garageDay: { today: 'сегодня', tomorrow: 'завтра', date: 'd MMM' },
  garageAge: { ages: ['мин. назад', 'ч. назад'], date: 'd MMM' },
  calendarDay: { today: 'Сегодня', tomorrow: 'Завтра', date: 'd MMMM, EEEE' },
  month: { date: 'LLLL yyyy' },
  wall: { date: 'dd.MM в HH:mm', hasPastYear: true },
  comment: { today: 'H:mm', date: 'dd.MM в HH:mm', hasPastYear: true },
  chat: { yesterday: 'вчера', today: 'HH:mm', date: 'd MMM' },
  chatDay: { yesterday: 'вчера', today: 'сегодня', date: 'd MMMM' },
  lastSeen: {
    ages: ['мин. назад', 'ч. назад'],
    yesterday: 'вчера в HH:mm',
    date: 'd MMM в HH:mm',
  },
  sensor: { ages: ['мин назад', 'ч назад'], date: 'd MMM, HH:mm' },
  age: { ages: ['мин.', 'ч.', 'дн.'] },
  ageInMinutes: { ages: ['мин.'] },
} satisfies Record<string, Look>;

/** 7 March is "07.03", "7 мар." (d MMM), "7 мар" (d MON) or "7 марта" (d MMMM). */
type Pattern = `${'dd.MM' | 'd M' | 'HH:mm'}${string}`;

/**
 * Formats all dates in the app, in the phone's time zone, by a pattern or as one of the `LOOKS`:
 *
 *     formatDate(note.created_at, 'dd.MM HH:mm')     07.03 09:05
 *     formatDate(post.scheduled_at, 'garage', now)   завтра в 09:05 · 7 мар. в 09:05 · 7 мар. 2028 в 09:05
 *
 * A later year is always named, or a wrong one in the picker would look like next week. An invalid date gives an
 * empty text.
 */
export function formatDate(
  value: Date | string | null | undefined,
  form: keyof typeof LOOKS | Pattern,
  now: Date = new Date(serviceNow()),
): string {
  const date = new Date(value ?? Number.NaN);
  if (Number.isNaN(date.getTime())) return '';
  const look: Look = form in LOOKS ? LOOKS[form as keyof typeof LOOKS] : { date: form };
  const age = look.ages && formatAge(date, now, look.ages);
  if (age) return age.replaceAll(' ', '\u00A0');
  const near = [look.yesterday, look.today, look.tomorrow][daysBetween(now, date) + 1];
  if (near) return fillPattern(near, date);
  const pattern = look.date ?? '';
  const years = date.getFullYear() - now.getFullYear();
  const isYearMissing = !pattern.includes('yyyy') && (years > 0 || (years < 0 && look.hasPastYear));
  return fillPattern(isYearMissing ? pattern.replace(/([. ])M\w+/, '$&$1yyyy') : pattern, date);
}

/** "2 января", never "сегодня", for a row of days. */
export const dayAndMonth = (date: Date) =>
  `${date.getDate()}\u00A0${MONTHS_OF_DAY[date.getMonth()]}`;

function formatAge(date: Date, now: Date, [inMinutes, inHours, inDays]: NonNullable<Look['ages']>) {
  const minutes = Math.floor((now.getTime() - date.getTime()) / 60_000);
  const hours = Math.floor(minutes / 60);
  if (minutes < 1) return 'только что';
  if (hours < 1 || !inHours) return `${minutes} ${inMinutes}`;
  if (hours < 24) return `${hours} ${inHours}`;
  return inDays && `${Math.floor(hours / 24)} ${inDays}`;
}

function daysBetween(from: Date, to: Date): number {
  const [start, end] = [from, to].map((date) =>
    Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()),
  ) as [number, number];
  return (end - start) / 86_400_000;
}

/**
 * No-break spaces keep a day in one line with its month, a year with "г.", and "в" with the time. Between two numbers
 * the font's narrow space is doubled: "01.01 11:30" would read as one.
 */
const fillPattern = (pattern: string, date: Date) =>
  pattern
    .replace(/(^d|в) | (?=г\.)/g, '$1\u00A0')
    .replace(/(\w) (?=HH|dd)/, '$1\u00A0 ')
    .replace(/[A-Za-z]+/g, (letters) => String(PARTS[letters]?.(date)));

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

/** As `Intl.DateTimeFormat` writes them, which takes far longer. */
const SHORT_MONTHS = [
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

const WEEKDAYS = [
  'воскресенье',
  'понедельник',
  'вторник',
  'среда',
  'четверг',
  'пятница',
  'суббота',
];

const PARTS: Record<string, (date: Date) => string | number | undefined> = {
  EEEE: (date) => WEEKDAYS[date.getDay()],
  d: (date) => date.getDate(),
  dd: (date) => twoDigits(date.getDate()),
  MM: (date) => twoDigits(date.getMonth() + 1),
  MON: (date) => MONTHS_OF_DAY[date.getMonth()]?.slice(0, 3),
  MMM: (date) => SHORT_MONTHS[date.getMonth()],
  MMMM: (date) => MONTHS_OF_DAY[date.getMonth()],
  LLLL: (date) => MONTHS[date.getMonth()],
  yyyy: (date) => date.getFullYear(),
  H: (date) => date.getHours(),
  HH: (date) => twoDigits(date.getHours()),
  mm: (date) => twoDigits(date.getMinutes()),
  ss: (date) => twoDigits(date.getSeconds()),
};
