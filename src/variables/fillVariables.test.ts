import { fillVariables, isFilledFrom } from './fillVariables';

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

test.each([
  ['Правила 25', 'Правила 25', true],
  ['Правила 25, п. 25', 'Правила 25', false],
  ['Сейчас +5, завтра +7.', 'Сейчас {сейчас}, завтра {завтра}.', true],
  ['Сейчас +5, вчера +7.', 'Сейчас {сейчас}, завтра {завтра}.', false],
])('whether «%s» shows «%s»', (text, typed, expected) => {
  expect(isFilledFrom(text, typed)).toBe(expected);
});
