/*
 * Tries the limits of the greeting configuration. A missing field is accepted, so each case holds
 * just the one field that it is about.
 */
import { BirthdayConfigSchema } from '@/records/settings/birthday';

/**
 * 32 lowercase hexadecimal digits, the exact length that the pattern demands; `file.slice(1)`
 * leaves 31 and is refused.
 */
const file = '0123456789abcdef0123456789abcdef';

test.each([
  [{ post_time: '00:00' }, true],
  [{ post_time: '23:59' }, true],
  [{ post_time: '9:00' }, false],
  [{ post_time: '24:00' }, false],
  [{ post_time: '10:60' }, false],
  [{ text: 'я'.repeat(501) }, false],
  [{ image_url: `/uploads/${file}.png` }, true],
  [{ image_url: `https://razude.ru/uploads/${file}.heic` }, true],
  [{ image_url: `https://razude.ru/other/uploads/${file}.png` }, false],
  [{ image_url: `/uploads/${file.toUpperCase()}.png` }, false],
  [{ image_url: `/uploads/${file.slice(1)}.png` }, false],
  [{ image_url: `/uploads/${file}.jpeg` }, false],
])('%j is accepted: %j', (config, accepted) => {
  expect(BirthdayConfigSchema.safeParse(config).success).toBe(accepted);
});
