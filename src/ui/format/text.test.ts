import { decodeUrlsForEditing, decodeUrlsInText } from '@/ui/format/decodeUrlsInText';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { pluralForm, pluralize } from './formatNumber';
import { joinSentences } from './joinSentences';

test.each([
  ['Привет,\tмир 👋\r\n', 'Привет,\tмир 👋\r\n'],
  ['a\u0000b\uFFFDc\uE000', 'abc'],
  [`${'\u0001'.repeat(5)}abcde`, 'abcde'],
  [`${'\u0001'.repeat(5)}abcdef`, ''],
  [`${'\u0001'.repeat(8)}abcdefghijkl`, 'abcdefghijkl'],
  [undefined, ''],
])('cleaning %j', (text, clean) => {
  expect(sanitizeText(text)).toBe(clean);
});

const cyrillic = 'https://ru.test/%D0%9C%D0%B8%D1%80';
test.each([
  // text, as shown, as edited
  [`a%20b ${cyrillic} c%20d`, 'a%20b https://ru.test/Мир c%20d', 'a%20b https://ru.test/Мир c%20d'],
  ['https://t.test/a%20b?c=1%262', 'https://t.test/a b?c=1&2', 'https://t.test/a%20b?c=1%262'],
  ['https://t.test/%C2%AB%D0%AF%C2%BB', 'https://t.test/«Я»', 'https://t.test/%C2%ABЯ%C2%BB'],
  ['https://t.test/%D0%9C%D0', 'https://t.test/%D0%9C%D0', 'https://t.test/%D0%9C%D0'],
  ['HTTPS://t.test/%D0%9C', 'HTTPS://t.test/%D0%9C', 'HTTPS://t.test/%D0%9C'],
])('links of %s', (text, shown, edited) => {
  expect(decodeUrlsInText(text)).toBe(shown);
  expect(decodeUrlsForEditing(text)).toBe(edited);
});

test('sentences are joined by one full stop each', () => {
  const texts = [
    'Не ушло в VK: стена закрыта.',
    null,
    'Почему?',
    ' ',
    'Текст в Гараже',
    'Откройте его',
  ];
  const joined = 'Не ушло в VK: стена закрыта. Почему? Текст в Гараже. Откройте его';
  expect(joinSentences(...texts)).toBe(joined);
});

test('counts agree with their noun and its verb', () => {
  const told = [-1, 0, 1, 3, 5, 11, 14, 21, 22, 101, 112, 1000].map(
    (count) =>
      `${pluralForm(count, 'Создана', 'Создано')} ${pluralize(count, 'запись', 'записи', 'записей')}`,
  );
  expect(told).toEqual([
    'Создана -1 запись',
    'Создано 0 записей',
    'Создана 1 запись',
    'Создано 3 записи',
    'Создано 5 записей',
    'Создано 11 записей',
    'Создано 14 записей',
    'Создана 21 запись',
    'Создано 22 записи',
    'Создана 101 запись',
    'Создано 112 записей',
    'Создано 1000 записей',
  ]);
});
