/*
 * Checks which post ids become a link: a zero owner, a leading zero, a query or no id gives null.
 */
import { ordVkPostUrl } from './OrdExternalLinks';

test.each([
  ['-101_204', 'https://vk.com/wall-101_204'],
  ['7_1', 'https://vk.com/wall7_1'],
  ['0_1', null],
  ['-101_04', null],
  ['-101_204?w=1', null],
  ['', null],
  [null, null],
])('the post %j is at %s', (id, url) => expect(ordVkPostUrl(id)).toBe(url));
