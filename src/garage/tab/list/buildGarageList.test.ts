/*
 * Checks how `buildGarageList` lays posts out as flat rows. The helpers make posts with just the
 * fields a case needs, `buildList` sends them through the real `garageSections` first, and most
 * cases then compare the keys of the rows in order. So a change in either sorting into sections or
 * building rows can fail these tests.
 */
import { personalGarageEnv, sharedGarageEnv } from '@/garage/data/scope/garageEnv';
import type { SharedScope } from '@/garage/data/scope/garageScope';
import type { GarageItem } from '@/records/posts/garage';
import type { SharedGarageProfile } from '@/records/posts/sharedGarage';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { LightColors } from '@/ui/colors/palettes';
import { buildGarageList, type GarageListInput } from './buildGarageList';
import { type GarageSectionId, garageSections } from './garageSections';

/**
 * Days of one month, padded to two digits: 5 gives `2027-01-05T10:00:00Z`.
 */
const day = (number: number) => `2027-01-${String(number).padStart(2, '0')}T10:00:00Z`;

/**
 * The cast lets a post lack the fields that no case looks at. Later fields win, so `fields` can
 * replace the `pending` status.
 */
const item = (id: string, fields: Partial<GarageItem> = {}) =>
  ({ id, status: 'pending', created_at: day(1), updated_at: day(1), ...fields }) as GarageItem;
const timed = (id: string, at: number, fields: Partial<GarageItem> = {}) =>
  item(id, { status: 'scheduled', scheduled_at: day(at), ...fields });
const vkPost = (vk_id: number, date: string | null) =>
  ({ owner_id: -1, vk_id, date, source: 'postponed', text: '' }) as QueuedVkPost;

const sharedScope: SharedScope = {
  kind: 'shared',
  workspaceId: 'w',
  communityId: 'c',
  vkGroupId: '1',
  name: 'Команда',
  teamName: 'Редакция',
  adsAllowed: true,
};

/**
 * `posts` and `closed` are short forms for the queue of VK and the collapsed sections; the rest
 * goes to `buildGarageList` as it is.
 */
type Given = Partial<GarageListInput> & { posts?: QueuedVkPost[]; closed?: GarageSectionId[] };

function buildList(items: GarageItem[], { posts = [], closed = [], ...given }: Given = {}) {
  const env = given.env ?? personalGarageEnv(undefined, null, []);
  // `given` is spread last, so a case can override any default above it, and even the sections.
  return buildGarageList({
    ...garageSections({ items, postponed: posts }, { env, onlyAd: false }),
    filteredSuggested: [],
    collapsedSections: new Set(closed),
    expandedSeries: new Set(),
    searchQuery: '',
    isFilterActive: false,
    colors: LightColors,
    env,
    hasNextPage: false,
    isFetchingNextPage: false,
    loadedAt: 0,
    ...given,
  });
}

/**
 * Post rows carry the prefix `gr-`; without it the expected lists read like the ids given to
 * `item`.
 */
const keys = (...given: Parameters<typeof buildList>) =>
  buildList(...given).flatData.map(({ key }) => key.replace(/^gr-/, ''));

/**
 * Deliberately out of order, with `late` before `queued`, so that the test below also proves the
 * sorting by time.
 */
const everyKind = [
  item('sent', { status: 'sent' }),
  item('warned', { status: 'sent', publish_warning: 'Без водяного знака' }),
  item('lost', { status: 'deleted_from_vk', scheduled_at: day(1) }),
  item('failed', { status: 'failed', scheduled_at: day(1) }),
  timed('late', 5),
  timed('queued', 4, { status: 'queued' }),
  item('managed', { status: 'vk_managed', scheduled_at: day(3), vk_post_id: '-1_7' }),
  item('untimed', { status: 'scheduled', created_at: day(2) }),
];

// VK's post 7 of owner -1 is the one that `managed` names as `-1_7`, so it appears only as
// `managed`. Post 8 has no date and comes first in the timer. `untimed` is scheduled but has no
// time, so it waits among the pending. `sent` has no row in the personal garage.
test('each post stands in its section, and one that VK publishes only once', () => {
  expect(keys(everyKind, { posts: [vkPost(7, day(3)), vkPost(8, null)] })).toEqual([
    'header-failed',
    'failed',
    'header-warned',
    'warned',
    'header-pending',
    'untimed',
    'lost',
    'footer-pending',
    'header-timer',
    'vk--1_8',
    'managed',
    'queued',
    'late',
    'footer-timer',
  ]);
});

test('a team sees what went out, and deletes only what it may change', () => {
  const items = [
    item('mine', { can_edit: true } as never),
    item('theirs'),
    ...everyKind.slice(0, 1),
  ];
  // The right to publish alone doesn't make the post of someone else deletable: the footer is
  // expected to hold only `mine`, which has `can_edit`.
  const profile = { can_publish: true } as SharedGarageProfile;
  const model = buildList(items, { env: sharedGarageEnv(sharedScope, profile, undefined) });
  expect(model.flatData.map(({ key }) => key)).toContain('header-sent');
  expect(model.flatData.find(({ type }) => type === 'section-footer')).toMatchObject({
    items: [{ id: 'mine' }],
  });
});

const series = [timed('a', 3, { parent_id: 'root' }), timed('b', 6, { parent_id: 'root' })];
/**
 * `single` names a parent too, but is the only post of it here, so it has to stay an ordinary row.
 */
const mixed = [...series, timed('single', 4, { parent_id: 'other' }), timed('plain', 5)];

// A folded series stands where its first post would, on day 3. A search takes the series apart and
// puts its posts back in order of time: days 3, 4, 5 and 6. The query filters nothing here, as the
// sections are handed over ready.
test.each<[string, Given, string[]]>([
  ['folded', {}, ['series-root', 'single', 'plain']],
  ['opened', { expandedSeries: new Set(['root']) }, ['series-root', 'a', 'b', 'single', 'plain']],
  ['while searching', { searchQuery: ' к ' }, ['a', 'single', 'plain', 'b']],
  ['in a closed section', { closed: ['timer'] }, []],
])('a series %s', (_, given, shown) => {
  const model = buildList(mixed, given);
  // The header counts posts and not rows, so it stays at 4 when the series is folded or the whole
  // section closed.
  expect(model.flatData[0]).toMatchObject({ key: 'header-timer', count: 4 });
  const rows = model.flatData.filter(({ type }) => type === 'garage-row' || type === 'series-row');
  expect(rows.map(({ key }) => key.replace(/^gr-/, ''))).toEqual(shown);
  // Each id in the map must point at its own row. Posts inside a folded series may not be in it,
  // as their index would lead to a row with another key.
  for (const [id, index] of model.itemIndexMap) {
    expect(model.flatData[index]?.key).toBe(`gr-${id}`);
  }
});

// The empty state may show only when nothing more can arrive; otherwise the list ends in a
// `load-more` row.
test.each<[string, Given, string[]]>([
  ['nothing at all', {}, ['empty']],
  ['another page to come', { hasNextPage: true }, ['load-more']],
  ['posts of VK to come', { isFetchingNextPage: true }, ['load-more']],
])('an empty list: %s', (_, given, shown) => {
  expect(keys([], given)).toEqual(shown);
});
