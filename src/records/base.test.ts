/*
 * Checks the ids and times of stored records under a faked clock, so that the expected values can
 * be written out. The ids come from `generateUuidv7` and the defaults from parsing an empty record
 * with `BaseSchema`.
 */
import { BaseSchema } from '@/records/base';
import { generateUuidv7, utcNow } from '@/records/idsAndTimes';

afterEach(() => jest.useRealTimers());

test('an id carries the time, version 7 and the variant, and later ids sort later', () => {
  jest.useFakeTimers({ now: 0x0123456789ab });
  const first = generateUuidv7();
  expect(first).toMatch(/^01234567-89ab-7[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/);
  expect(generateUuidv7()).not.toBe(first);
  jest.setSystemTime(0x0123456789ac);
  expect(generateUuidv7() > first).toBe(true);
});

test('a record without its base gets an id and the current time', () => {
  jest.useFakeTimers({ now: Date.UTC(2026, 2, 4, 9, 5, 3, 7) });
  expect(utcNow()).toBe('2026-03-04T09:05:03.007Z');
  expect(BaseSchema.parse({})).toEqual({
    id: expect.stringMatching(/^[0-9a-f-]{36}$/),
    created_at: '2026-03-04T09:05:03.007Z',
    updated_at: '2026-03-04T09:05:03.007Z',
    is_deleted: false,
  });
});

// In order: an id one digit short, an id without hyphens, a time with an offset instead of Z, and
// null, which a default doesn't replace because it stands in for undefined only.
test.each([
  { id: '01234567-89ab-7000-8000-00000000000' },
  { id: '0123456789ab70008000000000000000' },
  { created_at: '2026-03-04T12:05:03+03:00' },
  { updated_at: null },
])('refuses %j', (record) => {
  expect(BaseSchema.safeParse(record).success).toBe(false);
});
