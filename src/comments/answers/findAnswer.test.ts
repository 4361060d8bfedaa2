/*
 * Checks which comment under a post passes for the community's own answer, with a fake VK client
 * that returns a single comment. Each row changes only what matters to its case.
 */
import type { VkProxyClient } from '@/core/api/vkProxy';
import { isAnswerThere } from './findAnswer';

/**
 * In seconds, like VK's dates, while `sentAt` is in milliseconds.
 */
const NOW = 1_800_000_000;
const sought = { owner_id: -5, post_id: 9, message: 'да', sentAt: NOW * 1000 };

test.each([
  ['the answer itself', { text: 'да' }, true],
  ['the answer with the name that VK put before it', { text: '[id7|Марина], да' }, true],
  ['another answer that ends alike', { text: 'Завтра да' }, false],
  ['the same words of the day before', { text: 'да', date: NOW - 86_400 }, false],
  ['the same words of a reader', { text: 'да', from_id: 7 }, false],
])('%s under the post', async (_name, comment, isIt) => {
  const items = [{ id: 1, from_id: -5, date: NOW, ...comment }];
  const vk = { call: async () => ({ items }) } as unknown as VkProxyClient;
  expect(await isAnswerThere(vk, sought)).toBe(isIt);
});
