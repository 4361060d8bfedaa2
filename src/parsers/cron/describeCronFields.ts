import { pluralize, twoDigits } from '@/ui/format/formatNumber';

const MONTHS = [
  '',
  'янв',
  'фев',
  'мар',
  'апр',
  'май',
  'июн',
  'июл',
  'авг',
  'сен',
  'окт',
  'ноя',
  'дек',
];
const DAYS = ['Вс', 'Пн', 'Вт', 'Ср', 'Чт', 'Пт', 'Сб', 'Вс'];

/** Describes the five fields of a valid schedule in words. */
export function describeCronFields(fields: readonly string[]): string {
  const [minute, hour, day, month, weekday] = fields.map(parseField) as [
    Part,
    Part,
    Part,
    Part,
    Part,
  ];
  const parts = [
    ...describeTime(minute, hour),
    describeDay(day),
    describeMonth(month),
    describeWeekday(weekday),
  ];
  return parts.filter(Boolean).join(', ');
}

type Part =
  | { kind: 'every' | 'other'; raw: string }
  | { kind: 'step' | 'single'; raw: string; value: number }
  | { kind: 'range'; raw: string; from: number; to: number }
  | { kind: 'list'; raw: string; elements: string[] };

function parseField(raw: string): Part {
  if (raw === '*') return { kind: 'every', raw };
  if (raw.startsWith('*/')) return { kind: 'step', raw, value: Number(raw.slice(2)) };
  if (raw.includes(',')) return { kind: 'list', raw, elements: raw.split(',') };
  if (/^\d+$/.test(raw)) return { kind: 'single', raw, value: Number(raw) };
  const [, from, to] = /^(\d+)-(\d+)$/.exec(raw) ?? [];
  // The values go through Number, so `01-05` and `1-5` are worded alike. `9-17/2` doesn't fit the
  // pattern and becomes `other`.
  return from ? { kind: 'range', raw, from: Number(from), to: Number(to) } : { kind: 'other', raw };
}

const isNumber = (text: string) => /^\d+$/.test(text);

/** The hours of a list; a range among them stays as typed. */
const formatHours = (elements: string[], minutes: string) =>
  elements.map((each) => (isNumber(each) ? `${Number(each)}:${minutes}` : each)).join(', ');

function describeTime(minute: Part, hour: Part): string[] {
  const during = hour.kind === 'range' ? `с ${hour.from}:00 до ${hour.to}:59` : '';
  if (minute.kind === 'single') {
    const at = twoDigits(minute.value);
    if (hour.kind === 'every' || hour.raw === '*/1') return [`Каждый час в :${at}`];
    if (hour.kind === 'step') return [`Каждые ${hour.value} ч в :${at}`];
    if (hour.kind === 'single') return [`В ${hour.value}:${at}`];
    if (hour.kind === 'range') return [`В :${at} ${during}`];
    if (hour.kind === 'list') return [`В ${formatHours(hour.elements, at)}`];
  }
  if (minute.kind === 'list' && hour.kind === 'single') {
    return [`В ${minute.elements.map((each) => `${hour.value}:${twoDigits(each)}`).join(', ')}`];
  }
  // What gets here has no joint phrase, or one that starts with the frequency. `0-30 9` is of the
  // first sort: "Минуты: 0-30, в 9:00".
  const frequency = describeFrequency(minute);
  if (minute.kind === 'every' || minute.kind === 'step') {
    if (hour.kind === 'range') return [`${frequency} ${during}`];
    if (hour.kind === 'single') return [`${frequency} в ${hour.value}:00`];
  }
  return [frequency, describeHour(hour)];
}

function describeFrequency(minute: Part): string {
  if (minute.kind === 'every' || minute.raw === '*/1') return 'Каждую минуту';
  if (minute.kind === 'step') return `Каждые ${minute.value} мин`;
  // A single minute gets here only with hours such as `9-17/2`, as `describeTime` has a phrase for
  // their other kinds.
  return minute.kind === 'single' ? `В :${twoDigits(minute.value)}` : `Минуты: ${minute.raw}`;
}

function describeHour(hour: Part): string {
  switch (hour.kind) {
    case 'every':
      return '';
    case 'step':
      return hour.value === 1 ? 'каждый час' : `каждые ${hour.value} ч`;
    case 'range':
      return `с ${hour.from}:00 до ${hour.to}:59`;
    case 'single':
      return `в ${hour.value}:00`;
    case 'list':
      return `в ${formatHours(hour.elements, '00')}`;
    default:
      return `часы: ${hour.raw}`;
  }
}

function describeDay(day: Part): string {
  switch (day.kind) {
    case 'every':
      return '';
    case 'single':
      return `${day.value}-го числа`;
    case 'range':
      return `с ${day.from} по ${day.to} числа`;
    case 'list':
      return `числа: ${day.raw}`;
    case 'step':
      // Russian picks the noun by the number, so `pluralize` gets three forms; a step of 1 has a
      // phrase of its own.
      return day.value === 1
        ? 'каждый день'
        : `каждые ${pluralize(day.value, 'день', 'дня', 'дней')}`;
    default:
      return `дни: ${day.raw}`;
  }
}

/** Replaces numbers by names, in ranges too; anything else stays as typed. */
const replaceByNames = (elements: string[], names: string[], join: string) =>
  elements
    .map((each) =>
      /^\d+(-\d+)?$/.test(each) ? each.replace(/\d+/g, (n) => names[Number(n)] ?? n) : each,
    )
    .join(join);

function describeMonth(month: Part): string {
  if (month.kind === 'every') return '';
  // The other names are cut short and need no ending; "май" is a whole word and has to be
  // declined.
  if (month.kind === 'single') return month.value === 5 ? 'в мае' : `в ${MONTHS[month.value]}`;
  return `месяцы: ${replaceByNames(month.raw.split(','), MONTHS, ', ')}`;
}

const WEEKEND = 'по выходным (Сб-Вс)';

function describeWeekday(weekday: Part): string {
  switch (weekday.kind) {
    case 'every':
      return '';
    case 'single':
      return `только ${DAYS[weekday.value]}`;
    case 'range': {
      const days = `${weekday.from}-${weekday.to}`;
      if (days === '1-5') return 'по будням (Пн-Пт)';
      if (days === '1-6') return 'Пн-Сб';
      // The start is never above the end here, as `findProblem` refuses that, so a weekend as a
      // range can only be `6-7`. `0-6` gives "по дням Вс-Сб".
      return days === '6-7' ? WEEKEND : `по дням ${DAYS[weekday.from]}-${DAYS[weekday.to]}`;
    }
    case 'list': {
      // The sort compares as text, which is enough for the single digits 0 to 7: `7,6` becomes
      // "6,7". A range among the elements becomes NaN and never matches.
      const days = weekday.elements.map(Number).sort().join();
      if (days === '0,6' || days === '6,7') return WEEKEND;
      return `по дням: ${replaceByNames(weekday.elements, DAYS, ', ')}`;
    }
    default:
      return `дни: ${weekday.raw}`;
  }
}
