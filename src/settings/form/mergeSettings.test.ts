import { communityNumbers } from '@/core/community/communityIds';
import {
  buildSettingsPayload,
  formFromServer,
  type GroupDraft,
  newGroupDraft,
} from '@/core/settings/settingsForm';
import { emptyBotConfig } from '@/records/bot/botConfig';
import type { Settings } from '@/records/settings/settings';
import { mergeSettings } from './mergeSettings';

type Fields = Partial<GroupDraft>;
type Form = ReturnType<typeof formFromServer>;

const form = (groups: Record<string, Fields>, fields = {}) => ({
  ...formFromServer(null),
  ...fields,
  groups: Object.entries(groups).map(([id, change]) => ({
    ...newGroupDraft(id, `Группа ${id}`),
    ...change,
  })),
});

const shown = (groups: GroupDraft[]) =>
  Object.fromEntries(groups.map(({ group_id, ...group }) => [group_id, group]));

const key = (community_token: string) => ({ community_token });
const tags = { hashtags: '#город' };

test.each<[string, Record<string, Fields>, Record<string, Fields>, Record<string, Fields>]>([
  ['one removed here, one elsewhere', { 2: {}, 3: {} }, { 1: {}, 2: {} }, { 2: {} }],
  [
    'one added here, one elsewhere',
    { 1: {}, 2: {}, 3: {}, 4: {} },
    { 5: {}, 1: {}, 2: {}, 3: {} },
    { 5: {}, 1: {}, 2: {}, 3: {}, 4: {} },
  ],
  [
    'changes of different fields',
    { 1: key('a'), 2: {}, 3: {} },
    { 1: tags, 2: {}, 3: {} },
    { 1: { ...tags, ...key('a') }, 2: {}, 3: {} },
  ],
  [
    'a key that was stored meanwhile',
    { 1: key('a'), 2: {}, 3: {} },
    { 1: key('b'), 2: {}, 3: {} },
    { 1: key('b'), 2: {}, 3: {} },
  ],
  [
    'one removed here that was changed elsewhere',
    { 2: {}, 3: {} },
    { 1: tags, 2: {}, 3: {} },
    { 1: tags, 2: {}, 3: {} },
  ],
  [
    'a change of what was removed elsewhere',
    { 1: tags, 2: {}, 3: {} },
    { 2: {}, 3: {} },
    { 2: {}, 3: {} },
  ],
])('%s', (_case, mine, theirs, expected) => {
  const merged = mergeSettings(form(mine), [form({ 1: {}, 2: {}, 3: {} })], form(theirs));
  expect(shown(merged.groups)).toEqual(shown(form(expected).groups));
});

test('a community stored by its short name and by its number keeps the entry that wasn’t removed, and edits follow it', () => {
  communityNumbers.set('afisha', '5');
  const merge = (...forms: Record<string, Fields>[]) => {
    const [mine, base, theirs] = forms.map((groups) => form(groups)) as [Form, Form, Form];
    return mergeSettings(mine, [base], theirs).groups;
  };
  const [short, both] = [{ afisha: {} }, { afisha: {}, 5: {} }];
  expect(merge({ 5: {} }, both, both)).toMatchObject([{ group_id: '5' }]);
  expect(merge({ afisha: tags }, short, { 5: {} })).toMatchObject([{ group_id: '5', ...tags }]);
  // Its entry by the number is there before the other one goes.
  const edited = { afisha: tags, 5: {} };
  expect(merge(edited, both, { 5: {} })).toMatchObject([{ group_id: '5', ...tags }]);
  communityNumbers.clear();
});

test('what the user changed stays, and what is untouched follows the record', () => {
  const base = form({}, { utmSource: 'vk', utmMedium: 'social' });
  const mine = { ...base, utmSource: 'mine' };
  const merged = mergeSettings(mine, [base], { ...base, utmSource: 'theirs', utmMedium: 'theirs' });
  expect(merged).toMatchObject({ utmSource: 'mine', utmMedium: 'theirs' });
});

test('after a save of unknown outcome a later change back still counts as a change', () => {
  const [before, sent] = [form({ 1: {} }), form({ 1: {}, 2: key('a') }, { utmEnabled: true })];
  // The service did act; meanwhile the user has removed the community and switched back.
  const merged = mergeSettings(before, [before, sent], sent);
  expect(merged).toEqual(before);
});

test('an edited bot, back after a restart, replaces a stored one that the app can’t edit', () => {
  jest.spyOn(console, 'warn').mockImplementation();
  const bot = emptyBotConfig();
  const record = form({ 1: { botSchemaError: true } });
  const merged = mergeSettings(form({ 1: { bot } }), [form({ 1: {} })], record);
  const stored = { groups: [{ group_id: '1', bot: { greeting: 'Старый' } }] };
  const { groups } = buildSettingsPayload(merged, stored as unknown as Settings);
  expect(groups[0]?.bot).toEqual(bot);
});

test('lists without ids join what both sides added, and lose what either took away', () => {
  const pairs = (...finds: string[]) => ({
    textReplacements: finds.map((find) => ({ find, replace: '' })),
  });
  const merged = mergeSettings(
    form({}, pairs('a', 'B', 'mine')),
    [form({}, pairs('a', 'b', 'c', 'd'))],
    form({}, pairs('theirs', 'b', 'c', 'a')),
  );
  expect(merged).toMatchObject(pairs('a', 'B', 'mine', 'theirs'));
});
