import { QueryClient } from '@tanstack/react-query';
import { VkApiError } from '@/core/api/VkApiError';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { findTypedCommunity, getCommunityOwnerId } from './community';

const refuse = (code: number) => () => Promise.reject(new VkApiError(code, 'Refused'));

test.each([
  ['answers without it', async () => ({ groups: [] })],
  ['takes its name for a wrong parameter', refuse(100)],
])('a community whose short name is gone is unknown when VK %s', async (_, reply) => {
  const vk = { call: reply as never };
  const problem = getCommunityOwnerId(new QueryClient(), vk, 'gorod').catch(extractErrorMessage);
  expect(await problem).toMatch(/больше не находит это сообщество/);
  expect(await findTypedCommunity(vk, 'gorod')).toBeNull();
});

test('a typed community is taken as it is while VK is too busy to look for it', async () => {
  expect(await findTypedCommunity({ call: refuse(6) as never }, 'gorod')).toBe('gorod');
});
