/*
 * Checks both directions: filling tokens with values, and recognizing a typed text in its
 * published form.
 */
import { fillVariables, isPublishedFrom } from './fillVariables';

/**
 * `$&` would insert the matched token if the value were passed as a plain replacement string.
 * `{город}` inside a value is filled because that variable comes later in the list.
 */
const variables = [
  { name: 'курс', value: '90 $& {город}' },
  { name: 'город', value: 'Зеленоградск' },
  { name: 'ветер', value: '' },
];

test.each([
  ['{город}, {город}!', 'Зеленоградск, Зеленоградск!'],
  ['{курс}', '90 $& Зеленоградск'],
  ['{ветер} {Город} {нет}', '{ветер} {Город} {нет}'],
])('%s', (text, filled) => {
  expect(fillVariables(text, variables)).toBe(filled);
});

// Without tokens the texts must be equal; with them, the fixed parts must follow in order. A typed
// link that isn't in the published text may match only a short one: "/old" doesn't pass for
// "/new".
test.each([
  ['Правила 25', 'Правила 25', true],
  ['Правила 25, п. 25', 'Правила 25', false],
  ['Сейчас +5, завтра +7.', 'Сейчас {сейчас}, завтра {завтра}.', true],
  ['Сейчас +5, вчера +7.', 'Сейчас {сейчас}, завтра {завтра}.', false],
  ['На https://a.ru?b=1&utm_source=vk&utm_medium=social.', 'На https://a.ru?b=1.', true],
  ['На https://vk.cc/cX1, +5', 'На https://a.ru/, {сейчас}', true],
  ['На https://vk.cc/cX1, +5', 'На https://a.ru/{сейчас}, +5', true],
  ['На https://a.ru/new?utm_source=vk', 'На https://a.ru/old', false],
])('whether «%s» shows «%s»', (text, typed, expected) => {
  expect(isPublishedFrom(text, typed)).toBe(expected);
});
