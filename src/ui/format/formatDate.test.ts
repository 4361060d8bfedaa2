import { runInThisContext } from 'node:vm';
import { formatDate } from './formatDate';

type Form = Parameters<typeof formatDate>[1];

const write = (date: string, form: Form, now = new Date('2027-03-08T23:30')) =>
  formatDate(date, form, now).replace(/\s+/g, ' ');

test.each<[Form, ...string[]]>([
  ['moment', 'завтра в 00:00', 'сегодня в 09:05', 'вчера в 23:59', '31 дек 2026 в 09:05'],
  ['day', 'завтра', 'сегодня', 'вчера', '31 дек 2026'],
  ['garage', 'завтра в 00:00', 'сегодня в 09:05', '7 мар. в 23:59', '31 дек. в 09:05'],
  ['garageDay', 'завтра', 'сегодня', '7 мар.', '31 дек.'],
  ['calendarDay', 'Завтра', 'Сегодня', '7 марта, воскресенье', '31 декабря, четверг'],
  ['d MON · HH:mm', '9 мар · 00:00', '8 мар · 09:05', '7 мар · 23:59', '31 дек · 09:05'],
  ['wall', '09.03 в 00:00', '08.03 в 09:05', '07.03 в 23:59', '31.12.2026 в 09:05'],
  ['comment', '09.03 в 00:00', '9:05', '07.03 в 23:59', '31.12.2026 в 09:05'],
  ['chat', '9 мар.', '09:05', 'вчера', '31 дек.'],
  ['chatDay', '9 марта', 'сегодня', 'вчера', '31 декабря'],
  ['dd.MM HH:mm', '09.03 00:00', '08.03 09:05', '07.03 23:59', '31.12 09:05'],
])('as "%s" it names tomorrow, today, yesterday and a day of last year', (form, ...texts) => {
  const days = ['2027-03-09T00:00', '2027-03-08T09:05', '2027-03-07T23:59', '2026-12-31T09:05'];
  expect(days.map((day) => write(day, form))).toEqual(texts);
});

test.each<[Form, string]>([
  ['garage', '7 мар. 2028 в 09:05'],
  ['calendarDay', '7 марта 2028, вторник'],
  ['d MON · HH:mm', '7 мар 2028 · 09:05'],
  ['wall', '07.03.2028 в 09:05'],
  ['HH:mm dd.MM', '09:05 07.03.2028'],
  ['dd.MM.yyyy, HH:mm:ss', '07.03.2028, 09:05:02'],
  ['d MMM yyyy г.', '7 мар. 2028 г.'],
  ['month', 'Март 2028'],
  ['HH:mm', '09:05'],
])('as "%s" a later year is named once: %s', (form, text) => {
  expect(write('2028-03-07T09:05:02', form)).toBe(text);
});

test.each<[Form, ...string[]]>([
  ['garageAge', '59 мин. назад', '1 ч. назад', '23 ч. назад', '7 мар.', '6 мар.'],
  ['lastSeen', '59 мин. назад', '1 ч. назад', '23 ч. назад', 'вчера в 23:30', '6 мар. в 23:31'],
  ['sensor', '59 мин назад', '1 ч назад', '23 ч назад', '7 мар., 23:30', '6 мар., 23:31'],
  ['age', '59 мин.', '1 ч.', '23 ч.', '1 дн.', '1 дн.'],
  ['ageInMinutes', '59 мин.', '90 мин.', '1439 мин.', '1440 мин.', '2879 мин.'],
])('as "%s" it tells how long ago something was', (form, ...texts) => {
  const times = ['08T22:31', '08T22:00', '07T23:31', '07T23:30', '06T23:31'];
  expect(times.map((time) => write(`2027-03-${time}`, form))).toEqual(texts);
  expect(write('2027-03-08T23:29:01', form)).toBe('только что');
  expect(write('2027-03-09T12:00', form)).toBe('только что');
});

test('months are shortened as in the Russian locale', () => {
  const locale = new Intl.DateTimeFormat('ru-RU', { day: 'numeric', month: 'short' });
  for (let month = 0; month < 12; month++) {
    const date = new Date(2027, month, 7);
    expect(formatDate(date, 'd MMM', date)).toBe(locale.format(date).replace(' ', '\u00A0'));
  }
});

test('follows the phone into another time zone', () => {
  const env = runInThisContext('process.env');
  const before = env.TZ;
  const now = new Date('2027-03-07T20:00Z');
  const write = () => formatDate('2027-03-07T22:05Z', 'garage', now).replaceAll('\u00A0', ' ');
  try {
    env.TZ = 'Europe/Lisbon';
    expect(write()).toBe('сегодня в 22:05');
    env.TZ = 'Europe/Moscow';
    expect(write()).toBe('завтра в 01:05');
  } finally {
    if (before) env.TZ = before;
    else delete env.TZ;
  }
});

test('an invalid date gives an empty text', () => {
  for (const value of ['завтра', '', null, undefined]) {
    expect([formatDate(value, 'garage'), formatDate(value, 'age')]).toEqual(['', '']);
  }
});
