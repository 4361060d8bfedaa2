/*
 * Checks that a number or a text becomes a numeric id, while a missing or empty id yields no
 * community, as neither NaN nor 0 is above zero.
 */
import { readVkEditorGroup } from './vkConnect';

test.each([
  [7, 7],
  ['7', 7],
  [undefined, undefined],
  ['', undefined],
])('a community to publish in: VK’s id %p', (id, read) => {
  expect(readVkEditorGroup({ id, name: 'Город у моря' })?.id).toBe(read);
});
