import type { Settings } from '@/records/settings/settings';
import { canShowCommunityStats, statsUrl } from './communityStats';

test.each([
  [{ vk_auth: { community_stats: true }, vk_token: '' }, true],
  [{ vk_auth: { community_stats: false }, vk_token: 'key' }, false],
  [{ vk_auth: null, vk_token: 'key' }, true],
  [{ vk_token: '' }, false],
  [undefined, false],
])('whether VK’s figures can be shown: %j', (settings, expected) => {
  expect(canShowCommunityStats(settings as Settings | undefined)).toBe(expected);
});

test.each([
  ['-123', '123'],
  ['club123', '123'],
  ['0123', undefined],
  ['gorod', undefined],
  [null, undefined],
])('VK’s own page for %s', (groupId, number) => {
  expect(statsUrl(groupId)).toBe(number && `https://vk.com/stats?gid=${number}`);
});
