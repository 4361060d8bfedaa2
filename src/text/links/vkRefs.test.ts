import {
  extractVkScreenName,
  isExternalUrl,
  isVkEntityDestination,
  stripVkHost,
  vkRefToOwnerId,
  vkRefToUrl,
} from './vkRefs';

test.each([
  // reference, path, owner, screen name, opens in the app, address
  ['id7', 'id7', 7, null, true, 'https://vk.com/id7'],
  ['Club12', 'Club12', -12, null, true, 'https://vk.com/Club12'],
  ['@durov', 'durov', null, 'durov', true, 'https://vk.com/durov'],
  [' https://m.vk.ru/public5/ ', 'public5', -5, null, true, 'https://m.vk.ru/public5/'],
  ['WWW.VK.com/event9', 'event9', -9, null, true, 'https://WWW.VK.com/event9'],
  ['https://vk.com/club5?w=1', 'club5', -5, null, false, 'https://vk.com/club5?w=1'],
  ['https://vk.com/club5#top', 'club5', -5, null, false, 'https://vk.com/club5#top'],
  ['wall-12_345', 'wall-12_345', -12, null, false, 'https://vk.com/wall-12_345'],
  ['photo7_1', 'photo7_1', null, 'photo7_1', false, 'https://vk.com/photo7_1'],
  ['video-7_1', 'video-7_1', null, null, false, 'https://vk.com/video-7_1'],
  ['https://vk.com/', '', null, null, false, 'https://vk.com/'],
  ['/дом', 'дом', null, null, false, 'https://vk.com/дом'],
  ['a', 'a', null, null, false, 'https://vk.com/a'],
  ['7days', '7days', null, null, false, 'https://vk.com/7days'],
])('%s', (ref, path, ownerId, screenName, opensInApp, url) => {
  expect({
    path: stripVkHost(ref),
    ownerId: vkRefToOwnerId(ref),
    screenName: extractVkScreenName(ref),
    opensInApp: isVkEntityDestination(ref),
    url: vkRefToUrl(ref),
  }).toEqual({ path, ownerId, screenName, opensInApp, url });
});

test.each([
  ['https://example.com/durov', true],
  ['https://vk.com.example.com/durov', true],
  ['HTTPS://M.VK.COM/durov', false],
  ['durov', false],
])('%s is another site: %s', (ref, isExternal) => {
  expect(isExternalUrl(ref)).toBe(isExternal);
  if (isExternal) expect(isVkEntityDestination(ref)).toBe(false);
});
