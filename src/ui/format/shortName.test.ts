import { shortName } from './shortName';

test('a name keeps its first word and one letter of the last', () => {
  expect(['Анна Петровна Иванова', 'Анна', ' '].map(shortName)).toEqual(['Анна И.', 'Анна', '']);
});
