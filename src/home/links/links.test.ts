/*
 * Checks how pasted text is read as links and how a slot's time becomes a publishing channel. The
 * tables feed raw text to the link functions and compare whole results, while the last one passes
 * its own clock to buildSlotChannel, so no case depends on when it runs.
 */
import { detectLinkType, extractLink, extractLinkList } from './linkType';
import { buildSlotChannel } from './sendLink';

// A VK post wins even when a Telegram link stands before it, as the last row shows.
test.each([
  ['https://vk.com/wall-187320455_2', 'vk'],
  ['  wall-1_2 ', 'vk'],
  ['https://vk.com/feed?w=WALL12_345%2Fall', 'vk'],
  ['https://vk.com/gorod_u_morya', 'unknown'],
  ['https://t.me/gorod/12', 'telegram'],
  ['t.me/abc/12', 'unknown'],
  ['telegram.me/c/100200/7', 'telegram'],
  ['https://t.me/gorod', 'unknown'],
  ['https://t.me/gorod/12 wall-1_2', 'vk'],
])('%s is %s', (text, type) => {
  expect(detectLinkType(text)).toBe(type);
});

test('only the link itself is sent, not the words copied along with it', () => {
  expect(extractLink('Смотрите!\nhttps://vk.com/wall-1_2 ')).toBe('https://vk.com/wall-1_2');
});

// An empty list is expected when two addresses lead to the same post, and also for one VK link
// beside one Telegram link.
test.each([
  [
    'Анна:\nhttps://vk.com/wall-1_2, (vk.com/feed?w=wall-1_3).',
    ['https://vk.com/wall-1_2', 'vk.com/feed?w=wall-1_3'],
  ],
  [
    'https://vk.com/wall-1_2https://t.me/gorod/1 t.me/gorod/2',
    ['https://vk.com/wall-1_2', 'https://t.me/gorod/1', 't.me/gorod/2'],
  ],
  ['https://vk.com/wall-1_2 и он же: vk.com/club1?w=wall-1_2', []],
  [
    'https://t.me/gorod/1/5 https://t.me/gorod/1/6',
    ['https://t.me/gorod/1/5', 'https://t.me/gorod/1/6'],
  ],
  ['https://vk.com/wall-1_2 https://t.me/gorod/1', []],
  ['https://t.me/gorod/1 https://telegram.me/gorod/1', []],
])('%s holds a list of %j', (text, links) => {
  expect(extractLinkList(text)).toEqual(links);
});

/**
 * 09:01:30.500 is 90.5 seconds later and gives 91, because parts of a second are rounded up. A
 * time equal to NOW leaves no delay and gives null.
 */
const NOW = Date.parse('2027-01-01T09:00:00Z');

test.each([
  [null, true, { post_immediately: true, delay_seconds: 0 }],
  [null, false, { post_immediately: false, delay_seconds: 0 }],
  ['2027-01-01T09:01:30.500Z', true, { post_immediately: false, delay_seconds: 91 }],
  ['2027-01-01T09:00:00.200Z', false, { post_immediately: false, delay_seconds: 1 }],
  ['2027-01-01T09:00:00Z', true, null],
])('planned for %s, to VK %s', (scheduledAt, publishNow, expected) => {
  const slot = { scheduledAt, includeSource: true };
  const channel = buildSlotChannel(slot, '1', { publishNow }, NOW);
  if (!expected) expect(channel).toBeNull();
  else expect(channel).toMatchObject({ target_id: '1', include_source: true, ...expected });
});
