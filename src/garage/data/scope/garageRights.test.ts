import type { GarageItem } from '@/records/posts/garage';
import { garageItemEditable, selectableGarageIds } from './garageRights';
import { type GarageScope, PERSONAL_SCOPE } from './garageScope';

const team = { kind: 'shared', adsAllowed: false } as GarageScope;
const open = { can_edit: true, status: 'pending', scheduled_at: null };

test.each([
  ['an open item', {}, true, true],
  ['no right', { can_edit: undefined }, true, false],
  ['an ad', { is_ad: true }, true, false],
  ['a timer without the publishing right', { scheduled_at: '2030-01-01T00:00:00Z' }, false, false],
  ['no timer and no publishing right', {}, false, true],
  ['a queued item', { status: 'queued' }, true, false],
])('%s in a team, and in one’s own garage', (_, fields, publishAllowed, editable) => {
  const item = { ...open, ...fields } as unknown as GarageItem;
  expect(garageItemEditable(team, item, undefined, publishAllowed)).toBe(editable);
  expect(garageItemEditable(PERSONAL_SCOPE, item, undefined, publishAllowed)).toBe(true);
});

test('a selection keeps its order and loses what is gone or may not be changed', () => {
  const items = ['a', 'b', 'c'].map((id) => ({ ...open, id, is_ad: id === 'b' }));
  const canEdit = (item: GarageItem) => garageItemEditable(team, item);
  const selected = new Set(['c', 'gone', 'b', 'a']);
  expect(selectableGarageIds(selected, items as unknown as GarageItem[], canEdit)).toEqual([
    'c',
    'a',
  ]);
});
