/*
 * Checks formatVkDate with dates built in local time, so the expected hours hold in any time zone.
 */
import { formatVkDate } from './formatVkDate';

// Months count from zero, so 4 is May.
test.each([
  [new Date(2026, 4, 5, 9, 3).toISOString(), '5 мая в 09:03'],
  [new Date(2026, 11, 31, 23, 59).toISOString(), '31 дек в 23:59'],
  [null, 'сейчас'],
  ['завтра', 'сейчас'],
])('%s is shown as "%s"', (iso, shown) => {
  expect(formatVkDate(iso)).toBe(shown);
});
