import { decodeUrlsForEditing, decodeUrlsInText } from '@/ui/format/decodeUrlsInText';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { pluralize } from './formatNumber';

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

test('counts agree with their noun', () => {
  const counted = [-1, 0, 1, 3, 5, 11, 14, 21, 22, 101, 112].map((count) =>
    pluralize(count, 'пост', 'поста', 'постов'),
  );
  expect(counted).toEqual([
    '-1 пост',
    '0 постов',
    '1 пост',
    '3 поста',
    '5 постов',
    '11 постов',
    '14 постов',
    '21 пост',
    '22 поста',
    '101 пост',
    '112 постов',
  ]);
});
