/*
 * Tests the readers of garage items and settings, and `anyRecord`, on complete, sparse and broken
 * data. For sparse records the zod schemas serve as the measure: a reader has to give the same
 * result as `parse`, so a default changed in only one of the two shows up here.
 */
import { generateUuidv7, utcNow } from './idsAndTimes';
import { GarageItemSchema } from './posts/garage';
import { readGarageItem } from './posts/garageItemReader';
import { anyRecord } from './recordReader';
import { SettingsReadSchema } from './settings/settings';
import { readSettingsRecord } from './settings/settingsReader';

const base = { id: generateUuidv7(), created_at: utcNow(), updated_at: utcNow() };

test('a record that holds only what it must arrives with the defaults of its schema', () => {
  const item = { ...base, post_id: generateUuidv7() };
  expect(readGarageItem(item)).toEqual(GarageItemSchema.parse(item));
  const settings = {
    ...base,
    vk_token: '',
    groups: [{ group_id: '1', display_name: 'Афиша' }],
  };
  expect(readSettingsRecord(settings)).toEqual(SettingsReadSchema.parse(settings));
  // The reader takes null for `vk_token` and `groups`, as if the key were empty and the list
  // missing.
  expect(readSettingsRecord({ ...base, vk_token: null, groups: null })).toEqual(
    SettingsReadSchema.parse({ ...base, vk_token: '' }),
  );
  // The screens of the login draw lists of it.
  const alone = { ...base, vk_token: 'key', vk_auth: { kind: 'vkid' } };
  expect(readSettingsRecord(alone)).toEqual(SettingsReadSchema.parse(alone));
});

// Each case stands in a list of its own, because `test.each` spreads a list into arguments; `[[]]`
// passes an empty list.
test.each([[undefined], [null], [''], ['<html>'], [{}], [[]], [{ groups: [] }]])(
  '%j is no record',
  (arrived) => {
    expect([readGarageItem, readSettingsRecord, anyRecord].map((read) => read(arrived))).toEqual([
      undefined,
      undefined,
      undefined,
    ]);
  },
);

test('an id may be a number, and a number a text', () => {
  // `anyRecord` turns a numeric id into a text, and without an id gives undefined.
  expect([{ id: 7 }, { id: 'a' }, {}].map(anyRecord)).toEqual([
    { id: '7' },
    { id: 'a' },
    undefined,
  ]);
  expect(readGarageItem({ ...base, id: 7, edit_rev: '3', sent_to: [] })).toMatchObject({
    id: '7',
    edit_rev: 3,
  });
});

// The type follows the field: ids of communities become texts, ids of devices become numbers.
test('ids of the other type stay, for a save sends them back, and communities are found by them', () => {
  const ids = { active_group_id: 5, tg_forward_groups: [5, '6'], narodmon_device_ids: ['7', 8] };
  expect(readSettingsRecord({ vk_token: '', groups: [], ...ids })).toMatchObject({
    active_group_id: '5',
    tg_forward_groups: ['5', '6'],
    narodmon_device_ids: [7, 8],
  });
  expect(readGarageItem({ ...base, target_group: 5 })?.target_group).toBe('5');
});

test('what is broken in a record is left out or set right, and what is new stays', () => {
  const item = {
    ...base,
    post_attachments: [null, { type: 'photo' }],
    sent_to: null,
    edit_rev: 'x',
  };
  // Null leaves the list of attachments, a null list becomes empty, and 'x' is no number, so
  // `edit_rev` falls back to 1. The unknown status and the extra field pass through.
  expect(readGarageItem({ ...item, status: 'frozen', can_edit: true })).toMatchObject({
    ...{ post_attachments: [{ type: 'photo' }], sent_to: [], edit_rev: 1 },
    ...{ status: 'frozen', can_edit: true },
  });
  // Null and the group without an id are left out; the remaining one has no name and takes its id
  // instead.
  const groups = [null, { group_id: '1', bot: { version: 3 } }, {}];
  expect(readSettingsRecord({ vk_token: '', groups })?.groups).toMatchObject([
    { group_id: '1', display_name: '1', bot: { version: 3 } },
  ]);
  // The first reading fills the gaps in a copy. The second finds nothing to change and must return
  // the very same object, so that comparing by identity shows no change.
  const whole = readGarageItem({ ...base, post_id: '1' });
  expect(readGarageItem(whole)).toBe(whole);
});
