import { createTextSearch } from './createTextSearch';
import { splitByOccurrences } from './splitByOccurrences';

const TWO_CHARACTERS = 'и\u0306';

test.each([
  // query, text, what is marked
  ['кафе "зерно"', 'Кафе «Зерно»', 'Кафе «Зерно»'],
  ["'зерно'", 'Кафе „Зерно“', '„Зерно“'],
  ['мы - это', 'Мы\u00A0— это', 'Мы\u00A0— это'],
  ['  у   елки ', 'Ждём у\u00A0Ёлки', 'у\u00A0Ёлки'],
  ['у елки', 'Ждём у \n Ёлки', 'у \n Ёлки'],
  ['чайная', `Новый ча${TWO_CHARACTERS}. Ча${TWO_CHARACTERS}ная`, 'Чайная'],
  [`ча${TWO_CHARACTERS}`, 'Чай', 'Чай'],
  ['измир', 'İstanbul, Измир', 'Измир'],
  ['5*5 (', '55 и 5*5 (', '5*5 ('],
])('%j finds and marks %j', (query, text, marked) => {
  expect(createTextSearch(query)({}, text)).toBe(true);
  const found = splitByOccurrences(text, query).filter((piece) => piece.found);
  expect(found.map((piece) => piece.text)).toEqual([marked]);
});

test.each([
  ['мария, спасибо', '[id1|Мария], спасибо!', true],
  ['id1', '[id1|Мария], спасибо!', false],
  ['дом', 'https://ru.test/%D0%94%D0%BE%D0%BC', true],
  ['https://ru.test/%D0%94%D0%BE%D0%BC', 'https://ru.test/%D0%94%D0%BE%D0%BC', true],
  ['чаи', 'Чай', false],
  [' ', null, true],
  ['а', null, false],
])('%j in what is seen of %j: %s', (query, text, isFound) => {
  expect(createTextSearch(query)({}, text)).toBe(isFound);
});
