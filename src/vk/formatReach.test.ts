import { formatReach } from './formatReach';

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
