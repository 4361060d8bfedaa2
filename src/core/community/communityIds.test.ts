import {
  communityNumbers,
  findCommunity,
  isSameCommunity,
  normalizeGroupId,
  parseTypedGroupId,
} from './communityIds';
import { groupNames } from './communityNames';

test.each([
  [' @@club12 ', '12'],
  ['EVENT12', '12'],
  ['club', 'club'],
  ['club12a', 'club12a'],
  ['group12', 'group12'],
  ['-12', '-12'],
  ['https://m.vk.com/public12?w=wall-12_1', '12'],
  ['VK.com/afisha/', 'afisha'],
  ['https://vk.ru/club12/photos#top', '12'],
  ['www.vk.ru/afisha', 'afisha'],
  ['https://vk.com:443/club5', '5'],
  ['https://vk.com/vk.com/afisha/', 'afisha'],
  ['https://example.com/afisha/', 'https://example.com/afisha'],
  ['  ', ''],
])('%j names the community %j', (text, id) => {
  expect(normalizeGroupId(text)).toBe(id);
});

test.each([
  ['https://www.vk.ru/public12', '12'],
  ['-12', '12'],
  ['@afisha.spb', 'afisha.spb'],
  ['https://example.com/afisha', null],
  ['https://vk.com/wall-12_5', null],
  ['https://vk.com/id12', null],
  ['Афиша', null],
  ['0', null],
  ['', null],
])('%j typed for a community gives %j', (text, id) => {
  expect(parseTypedGroupId(text)).toBe(id);
});

test('communities are known by their names, however their ids are written', () => {
  const groups = [{ group_id: 'club5', display_name: 'Афиша' }];
  expect(groupNames(['5', 'club7'], groups)).toEqual(['Афиша', 'club7']);
});

test('a short name and its number are one community once VK has told the number', () => {
  const stored = [{ group_id: 'Afisha' }];
  expect([findCommunity(stored, '5'), isSameCommunity('7', 'afisha')]).toEqual([undefined, false]);
  communityNumbers.set('afisha', '5');
  expect(findCommunity(stored, '-5')).toBe(stored[0]);
  expect(isSameCommunity('vk.com/club5', '@afisha')).toBe(true);
  // Added twice, it has two entries.
  const twice = [...stored, { group_id: '5' }];
  expect(twice.map(({ group_id }) => findCommunity(twice, group_id))).toEqual(twice);
  communityNumbers.clear();
});
