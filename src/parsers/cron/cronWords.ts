/*
 * Puts five cron fields into one Russian phrase. `read` sorts each field into a kind of `Part`,
 * the functions for time, day, month and weekday word the parts, and `cronWords` joins what isn't
 * empty with commas: `30 9 * * 1-5` becomes "В 9:30, по будням (Пн-Пт)". Minute and hour are
 * worded together, since a clock time needs both.
 */
import { twoDigits } from '@/ui/format/twoDigits';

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
/**
 * Sunday stands at both ends, since cron counts it as 0 and as 7.
 */
const DAYS = ['Вс', 'Пн', 'Вт', 'Ср', 'Чт', 'Пт', 'Сб', 'Вс'];

/** Five fields that are valid, in words. */
export function cronWords(fields: readonly string[]): string {
  const [minute, hour, day, month, weekday] = fields.map(read) as [Part, Part, Part, Part, Part];
  const parts = [...timeOf(minute, hour), dayOf(day), monthOf(month), weekdayOf(weekday)];
  return parts.filter(Boolean).join(', ');
}

type Part =
  | { kind: 'every' | 'other'; raw: string }
  | { kind: 'step' | 'single'; raw: string; value: number }
  | { kind: 'range'; raw: string; from: number; to: number }
  | { kind: 'list'; raw: string; elements: string[] };

function read(raw: string): Part {
  if (raw === '*') return { kind: 'every', raw };
  if (raw.startsWith('*/')) return { kind: 'step', raw, value: Number(raw.slice(2)) };
  if (raw.includes(',')) return { kind: 'list', raw, elements: raw.split(',') };
  if (/^\d+$/.test(raw)) return { kind: 'single', raw, value: Number(raw) };
  const [, from, to] = /^(\d+)-(\d+)$/.exec(raw) ?? [];
  // `from` is text here, so a range that starts at 0 still counts: "0" is truthy. A range with a
  // step, such as `9-17/2`, ends up as `other`.
  return from ? { kind: 'range', raw, from: Number(from), to: Number(to) } : { kind: 'other', raw };
}

const isNumber = (text: string) => /^\d+$/.test(text);

/** The hours of a list; a range among them stays as typed. */
const hours = (elements: string[], minutes: string) =>
  elements.map((each) => (isNumber(each) ? `${Number(each)}:${minutes}` : each)).join(', ');

/**
 * Returns one phrase if minute and hour merge into one, else two that `cronWords` separates by a
 * comma.
 */
function timeOf(minute: Part, hour: Part): string[] {
  // The range includes its last hour to the end, hence `:59`: `9-17` gives "с 9:00 до 17:59".
  const during = hour.kind === 'range' ? `с ${hour.from}:00 до ${hour.to}:59` : '';
  if (minute.kind === 'single') {
    const at = twoDigits(minute.value);
    if (hour.kind === 'step') return [`Каждые ${hour.value} ч в :${at}`];
    if (hour.kind === 'single') return [`В ${hour.value}:${at}`];
    if (hour.kind === 'range') return [`В :${at} ${during}`];
    if (hour.kind === 'every') return [`Каждый час в :${at}`];
    if (hour.kind === 'list') return [`В ${hours(hour.elements, at)}`];
  }
  // Each minute of the list gets the hour: `0,30 9` gives "В 9:00, 9:30".
  if (minute.kind === 'list' && hour.kind === 'single') {
    return [`В ${minute.elements.map((each) => `${hour.value}:${twoDigits(each)}`).join(', ')}`];
  }
  // A single minute is left here only with an hour of kind `other`: `0 9-17/2` gives "В :00, часы:
  // 9-17/2".
  const often = oftenOf(minute);
  if (minute.kind === 'every' || minute.kind === 'step') {
    if (hour.kind === 'range') return [`${often} ${during}`];
    if (hour.kind === 'single') return [`${often} в ${hour.value}:00`];
  }
  return [often, hourOf(hour)];
}

function oftenOf(minute: Part): string {
  if (minute.kind === 'every') return 'Каждую минуту';
  if (minute.kind === 'step') return `Каждые ${minute.value} мин`;
  return minute.kind === 'single' ? `В :${twoDigits(minute.value)}` : `Минуты: ${minute.raw}`;
}

function hourOf(hour: Part): string {
  switch (hour.kind) {
    case 'every':
      return '';
    case 'step':
      return `каждые ${hour.value} ч`;
    case 'range':
      return `с ${hour.from}:00 до ${hour.to}:59`;
    case 'single':
      return `в ${hour.value}:00`;
    case 'list':
      return `в ${hours(hour.elements, '00')}`;
    default:
      return `часы: ${hour.raw}`;
  }
}

function dayOf(day: Part): string {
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
      return `каждые ${day.value} дней`;
    default:
      return `дни: ${day.raw}`;
  }
}

/** Numbers and ranges by their names, anything else as typed. */
const named = (elements: string[], names: string[], join: string) =>
  elements
    .map((each) =>
      /^\d+(-\d+)?$/.test(each) ? each.replace(/\d+/g, (n) => names[Number(n)] ?? n) : each,
    )
    .join(join);

function monthOf(month: Part): string {
  if (month.kind === 'every') return '';
  if (month.kind === 'single') return `в ${MONTHS[month.value]}`;
  return `месяцы: ${named(month.raw.split(','), MONTHS, ', ')}`;
}

const WEEKEND = 'по выходным (Сб-Вс)';

function weekdayOf(weekday: Part): string {
  switch (weekday.kind) {
    case 'every':
      return '';
    case 'single':
      return `только ${DAYS[weekday.value]}`;
    case 'range':
      if (weekday.raw === '1-5') return 'по будням (Пн-Пт)';
      if (weekday.raw === '1-6') return 'Пн-Сб';
      return weekday.raw === '6-7' ? WEEKEND : `по дням ${named([weekday.raw], DAYS, '')}`;
    case 'list': {
      // Sorting makes `6,0` and `0,6` the same. A range in the list turns into NaN and so can't be
      // taken for the weekend.
      const days = weekday.elements.map(Number).sort().join();
      if (days === '0,6' || days === '6,7') return WEEKEND;
      return `по дням: ${named(weekday.elements, DAYS, ', ')}`;
    }
    default:
      return `дни: ${weekday.raw}`;
  }
}
