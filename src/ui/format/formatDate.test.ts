import { formatDate } from './formatDate';

const now = new Date('2027-01-15T23:30');
const shown = (date: string, form: Parameters<typeof formatDate>[1]) =>
  formatDate(date, form, now).replaceAll('\u00A0', ' ');

test.each([
  ['2027-01-15T00:10', 'moment', 'сегодня в 00:10'],
  ['2027-01-16T00:10', 'moment', 'завтра в 00:10'],
  ['2027-01-14T09:05', 'moment', 'вчера в 09:05'],
  ['2027-05-02T10:00', 'moment', '2 мая в 10:00'],
  ['2026-12-31T10:00', 'moment', '31 дек 2026 в 10:00'],
  ['2027-02-05T10:00', 'longDay', '5 февраля'],
  ['2027-02-05T10:00', 'month', 'Февраль 2027'],
  ['2027-01-15T23:31', 'ago', 'только что'],
  ['2027-01-15T22:31', 'ago', '59 мин. назад'],
  ['2027-01-14T23:31', 'ago', '23 ч. назад'],
  ['2027-01-14T23:30', 'ago', 'вчера'],
  ['2027-01-13T23:30', 'ago', '13 янв'],
  ['tomorrow', 'moment', ''],
] as const)('%s as %s is "%s"', (date, form, text) => {
  expect(shown(date, form)).toBe(text);
});
