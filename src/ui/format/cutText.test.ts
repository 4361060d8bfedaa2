import { cutText } from './cutText';

const FAMILY = '👨‍👩‍👧';

test.each([
  ['Привет', 3, 'При'],
  ['Привет', 6, 'Привет'],
  ['Привет', 0, ''],
  ['Привет', -1, ''],
  ['Ура🎉!', 4, 'Ура'],
  ['Ура🎉!', 5, 'Ура🎉'],
  [`Мы ${FAMILY} тут`, 3 + 3, 'Мы '],
  [`Мы ${FAMILY} тут`, 3 + FAMILY.length, `Мы ${FAMILY}`],
  ['Класс👍🏽', 7, 'Класс'],
  ['Люблю❤️', 6, 'Люблю'],
  ['🇷🇺🇧🇾', 4, '🇷🇺'],
  ['🇷🇺🇧🇾', 6, '🇷🇺'],
  ['й\u0306ц', 1, ''],
])('%s cut at %d', (text, limit, expected) => {
  expect(cutText(text, limit)).toBe(expected);
});

test('a text of joiners only is cut near the limit, never inside a pair', () => {
  const cut = cutText('😀\u200D'.repeat(200), 301);
  expect(cut.length).toBeGreaterThanOrEqual(300);
  expect(cut.isWellFormed()).toBe(true);
});
