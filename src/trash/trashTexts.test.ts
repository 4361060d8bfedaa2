/*
 * Checks that blank texts, leading line breaks and VK mention markup yield a readable name, alone
 * and after the type in the restore question.
 */
import type { TrashItem } from '@/records/posts/trash';
import { nameText, restoredText } from './trashTexts';

test.each([
  [' \n ', '(нет текста)'],
  ['\n\nКаток открыт', 'Каток открыт'],
  ['[club1|Город у моря] зовёт', 'Город у моря зовёт'],
])('a deleted post with the text %j is named', (name, shown) => {
  expect(nameText(name)).toBe(shown);
  const item = { entity_type: 'garage', name } as TrashItem;
  expect(restoredText(item)).toBe(`Новость: ${shown}`);
});
