/*
 * Tests that `readReachData` repairs an incomplete reply: invalid entries go, and gaps take
 * defaults.
 */
import { readReachData } from './reach';

test('a forecast needs only what it reads', () => {
  const coefficients = { version: 3, trend_multipliers: [null, { key: 'up', value: 1.2 }] };
  const auto_data = { base_reach: 900, trend_key: 'up', hide_rate: null, last_10_reaches: null };
  expect(readReachData({ coefficients, auto_data })).toMatchObject({
    coefficients: {
      trend_multipliers: [{ key: 'up', value: 1.2 }],
      penalties: { items: [] },
      time_multipliers: { text: [] },
    },
    auto_data: { base_reach: 900, trend_key: 'up', regularity_key: 'normal', last_10_reaches: [] },
  });
  // Without `coefficients` there is nothing to calculate with, so the whole reply is refused.
  expect(readReachData({ auto_data })).toBeUndefined();
});
