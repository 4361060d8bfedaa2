/*
 * Checks that a label built on `useNow` uses the exact time at first and moves on with the minute.
 */
import { act, renderHook } from '@testing-library/react-native';
import { formatDate } from './format/formatDate';
import { useNow } from './useNow';

test('an age is told in whole minutes, whatever second the screen was opened at', async () => {
  jest.useFakeTimers({ now: new Date('2027-01-02T12:00:05') });
  const { result } = await renderHook(() =>
    formatDate('2027-01-02T11:55:04', 'garageAge', useNow()),
  );
  // 5 minutes and 1 second have passed; counted from 12:00:00 it would be 4:56, a minute less.
  expect(result.current).toBe('5\u00A0мин.\u00A0назад');
  await act(() => jest.advanceTimersByTimeAsync(60_000));
  expect(result.current).toBe('6\u00A0мин.\u00A0назад');
});
