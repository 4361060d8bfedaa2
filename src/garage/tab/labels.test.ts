/*
 * Checks the short Russian labels for elapsed time, reach and series at the values where the unit
 * or the wording changes.
 */
import { formatReach } from '@/post/card/formatReach';
import { formatMinutesAgo } from '@/post/lastPost/useLastPostTime';
import { seriesSummary } from './list/seriesSummary';

/**
 * Late in the evening on purpose: 10:00 the next day is only ten and a half hours away, yet has to
 * read "завтра". Without an offset the string is local time, like the posts below.
 */
const now = new Date('2027-01-15T23:30');

test.each([
  [59, '59 мин. назад'],
  [60, '1 ч. назад'],
  [61, '1 ч. 1 мин. назад'],
  [1439, '23 ч. 59 мин. назад'],
  [1440, '1 дн. назад'],
])('%s minutes ago', (minutes, lastPost) => {
  expect(formatMinutesAgo(minutes)).toBe(lastPost);
});

// Tenths are rounded and a zero is dropped: 1049 gives 1.0 and so "1к". 999 949 is the last count
// that still rounds to 999.9.
test.each([
  [null, '0'],
  [999, '999'],
  [1000, '1к'],
  [1049, '1к'],
  [12345, '12.3к'],
  [999_949, '999.9к'],
  [1_000_000, '1М'],
  [2_500_000, '2.5М'],
])('a reach of %s', (count, text) => {
  expect(formatReach(count)).toBe(text);
});

test('a series names its next and its last post, and another year', () => {
  const posts = ['2027-01-16T10:00', '2027-02-01T10:00', '2028-02-05T10:00'].map(
    (scheduled_at) => ({ scheduled_at }),
  );
  // The year is named because the last post falls outside the year of `now`.
  expect(seriesSummary(posts, now)).toBe('3 поста · ближайший завтра в 10:00 · до 5 фев 2028');
  // A single post has no separate end, so the "до" part is left out.
  expect(seriesSummary(posts.slice(0, 1), now)).toBe('1 пост · ближайший завтра в 10:00');
});
