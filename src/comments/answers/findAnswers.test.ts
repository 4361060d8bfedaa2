/*
 * Checks which comments `findAnswers` takes for the community's answer with the given text. A fake
 * VK client returns one comment with id 1, so a match gives [1] and anything else an empty list.
 */
import type { VkProxyClient } from '@/core/api/vkProxy';
import { findAnswers } from './findAnswers';

const sought = { owner_id: -5, post_id: 9, message: 'да' };

test.each([
  ['the answer itself', { text: 'да' }, true],
  ['the answer with the name that VK put before it', { text: '[id7|Марина], да' }, true],
  ['another answer that ends alike', { text: 'Завтра да' }, false],
  ['the same words of a reader', { text: 'да', from_id: 7 }, false],
])('%s under the post', async (_name, comment, isIt) => {
  const items = [{ id: 1, from_id: -5, ...comment }];
  const vk = { call: async () => ({ items }) } as unknown as VkProxyClient;
  expect(await findAnswers(vk, sought)).toEqual(isIt ? [1] : []);
});
