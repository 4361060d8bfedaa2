import { GarageItemSchema } from '@/records/posts/garage';
import { VkPostSchema } from '@/records/posts/vkQueue';
import { formatDate } from '@/ui/format/formatDate';
import { buildDayMap } from './buildDayMap';
import { type CalendarFilter, entryKey } from './CalendarEntry';
import { dateKey, getMonthCells, shiftMonth } from './calendarDays';
import { dayLabel, truncate, weekLabel } from './calendarTexts';
import { dayDots } from './dayDots';
import { listDays } from './listDays';

const TODAY = '2026-12-17';
const at = (day: number, hour: number) => new Date(2026, 11, day, hour).toISOString();
const uuid = (number: number) => `01890000-0000-7000-8000-${String(number).padStart(12, '0')}`;

const item = (number: number, fields: object) =>
  GarageItemSchema.parse({ id: uuid(number), post_id: uuid(number), ...fields });
const post = (vk_id: number, fields: object) =>
  VkPostSchema.parse({ vk_id, owner_id: -1, source: 'postponed', ...fields });

const items = [
  item(1, { post_text: 'Без времени', is_ad: true }),
  item(2, { status: 'scheduled', scheduled_at: at(18, 10) }),
  item(3, { status: 'scheduled', scheduled_at: at(18, 20), is_ad: true }),
  item(4, { status: 'failed', scheduled_at: at(16, 9) }),
  item(5, { status: 'vk_managed', scheduled_at: at(19, 9), vk_post_id: '-1_7' }),
];
const days = buildDayMap(
  items,
  [post(7, { date: at(19, 9) }), post(8, { date: at(18, 12) }), post(9, { date: null })],
  [post(10, { source: 'suggested', date: null })],
  TODAY,
);

const listed = (filters: CalendarFilter[] = [], day: string | null = null) =>
  listDays(days, day, new Set(filters)).days.map(
    (each) =>
      `${each.day}: ${each.entries.map(entryKey).join(' ').replaceAll(uuid(0).slice(0, -1), '')}`,
  );

test('lists the latest post first, each once, and leaves out what has no day', () => {
  expect(listed()).toEqual([
    '2026-12-19: 5',
    '2026-12-18: 3 vk_-1_8 2',
    '2026-12-17: vk_-1_10',
    '2026-12-16: 4',
  ]);
  expect(listDays(days, null, new Set())).toMatchObject({
    floating: [{ post_text: 'Без времени' }],
    counts: { suggested: 1, timer: 5, ad: 1 },
  });
  expect(listDays(days, '2026-12-18', new Set()).floating).toEqual([]);
});

test('a failed post passes every filter', () => {
  expect(listed(['ad'])).toEqual(['2026-12-18: 3', '2026-12-16: 4']);
  expect(listed(['pending'])).toEqual(['2026-12-16: 4']);
  expect(dayDots(days.get('2026-12-16') ?? [], new Set(['ad']))).toEqual(['failed']);
  expect(dayDots(days.get(TODAY) ?? [], new Set())).toEqual(['suggested', 'ad']);
  expect(dayDots(days.get('2026-12-18') ?? [], new Set(['timer']))).toEqual(['timer']);
});

test('no day looks free whose posts are hidden', () => {
  expect(dayDots(days.get('2026-12-19') ?? [], new Set(['ad']))).toEqual(['hidden']);
  expect(dayDots([], new Set(), days.get('2026-12-19'))).toEqual(['hidden']);
  expect(dayDots([], new Set(), [])).toEqual([]);
});

test('shows six whole weeks, and turns months without skipping a short one', () => {
  const cells = getMonthCells(2026, 10).map(dateKey);
  expect([cells[0], cells.length, cells.at(-1)]).toEqual(['2026-10-26', 42, '2026-12-06']);
  const february = shiftMonth(new Date(2027, 0, 31), 1);
  expect(formatDate(february, 'month')).toBe('Февраль 2027');
  expect(weekLabel(february)).toBe('22\u00A0февраля – 28\u00A0февраля');
  expect(formatDate(shiftMonth(new Date(2027, 2, 31), -1), 'month')).toBe('Февраль 2027');
});

test('names days and texts shortly', () => {
  expect(['2026-12-17', '2026-12-18', '2026-12-24'].map((day) => dayLabel(day, TODAY))).toEqual([
    'Сегодня',
    'Завтра',
    '24\u00A0декабря, четверг',
  ]);
  expect(truncate(`${'а'.repeat(49)}😀!`)).toBe(`${'а'.repeat(49)}…`);
  expect(truncate('[club1|Город у моря] зовёт')).toBe('Город у моря зовёт');
  // A phone would show only the first line, which is empty.
  expect([truncate('\n\nКаток'), truncate(' \n ')]).toEqual(['Каток', '—']);
});
