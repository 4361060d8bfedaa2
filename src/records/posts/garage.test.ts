import { generateUuidv7 } from '@/records/idsAndTimes';
import {
  GarageItemSchema,
  GarageUpdateSchema,
  ScheduleRequestSchema,
  ScheduleValidateRequestSchema,
} from '@/records/posts/garage';

const id = generateUuidv7();

test('an item reads with its defaults', () => {
  expect(GarageItemSchema.parse({ post_id: id })).toMatchObject({
    edit_rev: 1,
    status: 'pending',
    post_attachments: [],
    story_link_text: 'read',
    story_link_enabled: true,
    stats: null,
  });
});

test('a change has no defaults and keeps only what can be changed', () => {
  expect(GarageUpdateSchema.parse({ post_text: 'a', edit_rev: 2, text: 'b' })).toEqual({
    text: 'b',
  });
  expect(GarageUpdateSchema.safeParse({ text: null }).success).toBe(false);
});

test.each([
  [-840, true],
  [840, true],
  [841, false],
  [-841, false],
])('a schedule preview with the offset %i is accepted: %j', (tz_offset_minutes, accepted) => {
  const body = { garage_item_id: id, schedule_text: 'каждый день', tz_offset_minutes };
  expect(ScheduleValidateRequestSchema.safeParse(body).success).toBe(accepted);
  expect(ScheduleRequestSchema.safeParse(body).success).toBe(true);
});
