/*
 * Feeds the push schemas single values, good and bad: a type's name, a pair of keys and the result
 * of a test push.
 */
import {
  PushTypeSchema,
  WebPushKeysSchema,
  WebPushTestResponseSchema,
} from '@/records/settings/push';

/**
 * `p256dh` is valid in each case, so the outcome turns on `auth`: 24 characters with padding pass,
 * 15 are one too few, and '+/' is outside the URL-safe alphabet.
 */
const keys = (auth: string) => ({ p256dh: 'A'.repeat(87), auth });

test.each([
  [PushTypeSchema, 'birthday_error', true],
  [PushTypeSchema, 'team_invitation', false],
  [WebPushKeysSchema, keys(`${'a-_9'.repeat(5)}bc==`), true],
  [WebPushKeysSchema, keys('a'.repeat(15)), false],
  [WebPushKeysSchema, keys(`${'a'.repeat(20)}+/`), false],
  [WebPushTestResponseSchema, { sent: 1, result: 'gone' }, true],
  [WebPushTestResponseSchema, { sent: true, result: 'ok' }, false],
])('%#: %j is accepted: %j', (schema, value, accepted) => {
  expect(schema.safeParse(value).success).toBe(accepted);
});
