import { cleanText } from '@/text/tools/cleanText';
import { caretAfterChange } from './caretAfterChange';

// The caret is drawn as "|".
test.each([
  ['typing goes on at the end', 'мёд  и чай|', 'мёд и чай|'],
  ['before the change', 'м|ёд  и чай', 'м|ёд и чай'],
  ['behind the same sign between two changes', 'мёд  и ча|й  и хлеб', 'мёд и ча|й и хлеб'],
  ['behind a space', 'мёд  и  |чай  и хлеб', 'мёд и |чай и хлеб'],
  ['where only spaces went', 'мёд   |   чай', 'мёд |чай'],
  ['in capitals made small', 'СЕГОДНЯ ЯРМ|АРКА У ДК', 'сегодня ярм|арка у ДК'],
  ['in a text put before', 'ча|й', 'вот ча|й'],
  ['as far into a text written anew', 'кот мурч|ит', 'пёс рычи|т!'],
  ['at the end of a shorter text', 'много слов|', 'суть|'],
  ['nothing is left', 'мёд| и чай', '|'],
])('the caret stays %s', (_, before, after) => {
  const place = (text: string) => text.indexOf('|');
  const plain = (text: string) => text.replace('|', '');
  expect(caretAfterChange(plain(before), plain(after), place(before))).toBe(place(after));
});

test('a tool never puts the caret into an emoji', () => {
  const before = 'Ура  👨‍👩‍👧 😀  всем  😀';
  const after = cleanText(before);
  for (let caret = 0; caret <= before.length; caret++) {
    if (/[\uDC00-\uDFFF]/.test(before[caret] ?? '')) continue;
    const moved = caretAfterChange(before, after, caret);
    expect(after[moved] ?? '').not.toMatch(/[\uDC00-\uDFFF]/);
  }
});
