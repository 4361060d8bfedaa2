import { routeSharedText } from './routeSharedText';
import { findVkKey, normalizeKeyInput } from './vkKeys';

const key = `vk1.a.${'Ab9_-.'.repeat(8)}`;
const address = (parameter: string, end = '&expires_in=0') =>
  `https://oauth.vk.com/blank.html#${parameter}=${key}${end}`;

test.each([
  ['plain text', 'Ярмарка в субботу', 'draft'],
  ['a community key in its address', `Вот: ${address('access_token_123')}`, 'key'],
  ['the same, cut off behind the key', address('access_token_123', ''), 'manual_key'],
  ['a bare key', key, 'manual_key'],
  ['a key too short to be one', 'vk1.a.short', 'manual_key'],
  ['an address without its key', 'ACCESS_TOKEN_123=', 'manual_key'],
  ['a personal key in its address', address('access_token'), 'legacy_user_key'],
])('tells what is shared: %s', (_, text, kind) => {
  expect(routeSharedText(text).kind).toBe(kind);
});

test('finds a community’s key and leaves only it in a key field', () => {
  const whole = address('access_token_123');
  expect(findVkKey(whole)).toEqual({ key, kind: 'community', groupId: '123', partial: false });
  expect(normalizeKeyInput(whole)).toBe(key);
  const cut = address('access_token_123', '');
  expect(normalizeKeyInput(cut)).toBe(cut);
});
