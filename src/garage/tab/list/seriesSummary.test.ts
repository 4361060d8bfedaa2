/*
 * Checks the Russian summary of a series against a fixed current time, so the result doesn't
 * depend on the day of the run.
 */
import { seriesSummary } from './seriesSummary';

const now = new Date('2027-01-15T23:30');

test('a series names its next and its last post, and another year', () => {
  const posts = ['2027-01-16T10:00', '2027-02-01T10:00', '2028-02-05T10:00'].map(
    (scheduled_at) => ({ scheduled_at }),
  );
  expect(seriesSummary(posts, now)).toBe(
    '3 поста · ближайший завтра в\u00A010:00 · до 5\u00A0февр. 2028',
  );
  // A single post gets no end date.
  expect(seriesSummary(posts.slice(0, 1), now)).toBe('1 пост · ближайший завтра в\u00A010:00');
});
