import { isForTerm } from './banTerms';

const HOUR = 3600;
const now = Date.now() / 1000;

test.each([
  ['made just now', now + 168 * HOUR, 0, true],
  ['made from the journal, two days after the comment was deleted', now + 120 * HOUR, 72, true],
  ['that has become one for a month', now + 720 * HOUR, 72, false],
  ['that has become one for an hour', now + HOUR, 72, false],
  ['that has become one for ever', 0, 72, false],
])('a ban for a week %s', (_what, end, hoursAgo, isWeek) => {
  expect(isForTerm(end, 'week', (now - hoursAgo * HOUR) * 1000)).toBe(isWeek);
});
