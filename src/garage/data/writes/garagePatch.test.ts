import type { GarageItem, GarageUpdate } from '@/records/posts/garage';
import { applyGaragePatch, changesSeries, wouldPublishAgain } from './garagePatch';

const item = (fields: Partial<GarageItem>) => fields as GarageItem;
const soon = new Date(Date.now() + 3_600_000).toISOString();

test.each<[GarageUpdate, Partial<GarageItem>]>([
  [{ scheduled_at: soon }, { status: 'scheduled', scheduled_at: soon, fail_reason: null }],
  [{ scheduled_at: null }, { status: 'pending', scheduled_at: null, fail_reason: 'Нет связи' }],
  [{ text: 'Новое' }, { post_text: 'Новое', status: 'failed' }],
])('a change %j shows at once as %j', (patch, shown) => {
  const failed = item({ status: 'failed', fail_reason: 'Нет связи', post_text: 'Старое' });
  const next = applyGaragePatch(failed, patch, 'now');
  expect(next).toMatchObject({ ...shown, updated_at: 'now' });
  expect(next).not.toHaveProperty('text');
});

test.each<[GarageUpdate, boolean]>([
  [{ scheduled_at: soon, status: 'scheduled' }, true],
  [{ scheduled_at: null }, true],
  [{ publish_warning: null }, false],
  [{ text: 'Новое' }, false],
])('%j would send a post again that is out: %j', (patch, again) => {
  expect(wouldPublishAgain(item({ status: 'sent' }), patch)).toBe(again);
});

test('new content of a root concerns only posts of its series that are still to come', () => {
  const root = item({ id: 'root', parent_id: null });
  const child = item({ parent_id: 'root', status: 'scheduled', scheduled_at: soon });
  expect(changesSeries(root, { text: 'Новое' }, [child])).toBe(true);
  expect(changesSeries(root, { is_ad: true }, [child])).toBe(false);
  expect(changesSeries(root, { text: 'Новое' }, [{ ...child, status: 'sent' }])).toBe(false);
  expect(changesSeries(child, { text: 'Новое' }, [child])).toBe(false);
});
