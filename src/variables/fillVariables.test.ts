import { fillVariables } from './fillVariables';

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
