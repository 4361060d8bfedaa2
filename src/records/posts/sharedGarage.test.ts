import { ZodError } from 'zod';
import { generateUuidv7 } from '@/records/idsAndTimes';
import {
  revisionConfig,
  SharedBatchDeleteSchema,
  SharedGarageCreateSchema,
  SharedGarageUpdateSchema,
  SharedMarketCreateSchema,
  SharedPollCreateSchema,
  SharedScheduleRequestSchema,
  SharedStoryUploadSchema,
  sharedBody,
} from '@/records/posts/sharedGarage';

const id = generateUuidv7();
const photo = { type: 'photo', url: '/uploads/a.jpg' };
const poll = (answers: string[]) => ({ question: 'Когда?', answers });
const goods = { name: 'Кружка', price: 500, category_id: 1 };

test.each([
  [SharedGarageUpdateSchema, { status: 'scheduled', source_url: null }, true],
  [SharedGarageUpdateSchema, { status: 'sent' }, false],
  [SharedGarageUpdateSchema, { publish_warning: null }, true],
  [SharedGarageUpdateSchema, { publish_warning: 'Ой' }, false],
  [SharedGarageUpdateSchema, { attachments: Array(10).fill(photo) }, true],
  [SharedGarageUpdateSchema, { attachments: Array(11).fill(photo) }, false],
  [SharedGarageUpdateSchema, { attachments: ['photo-1_2'] }, false],
  [SharedGarageCreateSchema, { source_url: null }, false],
  [SharedScheduleRequestSchema, { garage_item_id: id, schedule_text: '' }, true],
  [SharedBatchDeleteSchema, { items: [{ id, if_rev: 1 }] }, true],
  [SharedBatchDeleteSchema, { items: [{ id, if_rev: 1, rev: 1 }] }, false],
  [SharedBatchDeleteSchema, { items: Array(101).fill({ id, if_rev: 1 }) }, false],
  [SharedPollCreateSchema, poll(['Да']), false],
  [SharedPollCreateSchema, poll(Array(11).fill('Да')), false],
  [SharedPollCreateSchema, { ...poll(['Да', 'Нет']), end_date: '2026-03-04' }, true],
  [SharedPollCreateSchema, { ...poll(['Да', 'Нет']), end_date: '2026-03-04T09:00:00' }, true],
  [SharedPollCreateSchema, { ...poll(['Да', 'Нет']), end_date: 'завтра' }, false],
  [SharedMarketCreateSchema, { ...goods, price: 0 }, false],
  [SharedMarketCreateSchema, { ...goods, photo_ids: [1, 2, 3, 4, 5, 6] }, false],
  [SharedStoryUploadSchema, { photo_url: '/uploads/a.jpg' }, true],
])('%#: %j is accepted: %j', (schema, body, accepted) => {
  expect(schema.safeParse(body).success).toBe(accepted);
});

const keys = Object.keys(SharedGarageCreateSchema.shape);

test('a body loses what a shared garage does not take and gains its defaults', () => {
  const body = { target_group: '5', source_template: 'a', is_ad: false };
  expect(sharedBody(SharedGarageCreateSchema, keys, body)).toEqual({
    is_ad: false,
    text: '',
    attachments: [],
    source_url: '',
    source_group_name: '',
  });
  expect(sharedBody(SharedGarageUpdateSchema, keys, body)).toEqual({ is_ad: false });
});

test('a body that does not fit fails with a text for the user', () => {
  const send = () =>
    sharedBody(SharedGarageUpdateSchema, keys, { attachments: Array(11).fill(photo) });
  expect(send).toThrow(ZodError);
  expect(send).toThrow(/^В посте может быть не больше 10 вложений$/);
});

test('a shared change needs a whole revision', () => {
  expect(revisionConfig(3)).toEqual({ params: { if_rev: 3 } });
  for (const revision of [3.5, null, undefined, '3']) {
    expect(() => revisionConfig(revision)).toThrow('Shared mutations require if_rev');
  }
});
