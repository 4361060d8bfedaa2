import { formatMinutesAgo } from './useLastPostTime';

test.each([
  [59, '59 мин. назад'],
  [60, '1 ч. назад'],
  [61, '1 ч. 1 мин. назад'],
  [1439, '23 ч. 59 мин. назад'],
  [1440, '1 дн. назад'],
])('%s minutes ago', (minutes, lastPost) => {
  expect(formatMinutesAgo(minutes)).toBe(lastPost);
});
