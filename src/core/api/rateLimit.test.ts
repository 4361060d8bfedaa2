/*
 * Covers reading the pause from a header value, and giving up a request while it waits.
 */
import { recordRateLimit, retryAfterSeconds, waitForRateLimit } from './rateLimit';

// An empty text converts to 0 and is raised to 1, while "-3" is a number below zero and falls back
// to 60.
test.each([
  [undefined, 60],
  ['5', 5],
  ['1.2', 2],
  ['', 1],
  ['-3', 60],
  ['скоро', 60],
  [new Date(Date.now() + 90_900).toUTCString(), 90],
  [new Date(Date.now() - 5000).toUTCString(), 60],
])('"Retry-After: %s" means %s seconds', (value, seconds) => {
  const found = retryAfterSeconds(value);
  // An HTTP date has whole seconds only.
  expect(Math.abs(found - seconds)).toBeLessThanOrEqual(String(value).includes('GMT') ? 1 : 0);
});

test('a request given up during the pause ends as a cancelled one', async () => {
  recordRateLimit('30');
  // The shorter pause doesn't replace the 30 seconds, since the later end wins.
  recordRateLimit('1');
  const request = new AbortController();
  const waiting = waitForRateLimit(request.signal);
  request.abort();
  await expect(waiting).rejects.toThrow('Request canceled during rate limit wait');
});
