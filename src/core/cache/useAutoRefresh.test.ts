/*
 * Drives `useAutoRefresh` with fake timers and a replaced `AppState`, and counts the refreshes.
 * `switchTo` plays the system's part, and `pass` moves the timers and the clock together, so time
 * spent away is measured as well. Each test starts in the active state.
 */
import { act, renderHook } from '@testing-library/react-native';
import { AppState, type AppStateStatus } from 'react-native';
import { recordRateLimit, resetRateLimit } from '../api/rateLimit';
import { useAutoRefresh } from './useAutoRefresh';

const MINUTE = 60_000;

let switchTo: (state: AppStateStatus) => void;

beforeEach(() => {
  jest.useFakeTimers();
  const listeners = new Set<(state: AppStateStatus) => void>();
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    listeners.add(listener);
    return { remove: () => listeners.delete(listener) } as never;
  });
  switchTo = (state) => {
    // Set before the listeners run, because the hook's timer reads `currentState` while its
    // listener goes by the argument.
    AppState.currentState = state;
    for (const listener of listeners) listener(state);
  };
  switchTo('active');
});

afterEach(() => {
  resetRateLimit();
  jest.useRealTimers();
});

async function watch(options: Partial<Parameters<typeof useAutoRefresh>[0]> = {}) {
  const onRefresh = jest.fn();
  const { result, rerender } = await renderHook(useAutoRefresh, {
    initialProps: { onRefresh, ...options },
  });
  const pass = (minutes: number) => act(async () => jest.advanceTimersByTime(minutes * MINUTE));
  return { onRefresh, result, rerender, pass };
}

test('refreshes by the clock with the newest function, but not while the service asks for a pause', async () => {
  const { onRefresh, rerender, pass } = await watch();
  await pass(4);
  expect(onRefresh).not.toHaveBeenCalled();
  const newest = jest.fn();
  await rerender({ onRefresh: newest });
  // The new function doesn't restart the interval: 4 + 1 minutes complete the default five.
  await pass(1);
  expect(newest).toHaveBeenCalledTimes(1);
  // The pause of 400 s lasts from minute 5 to about 11:40, so the tick at 10 is skipped and the
  // one at 15 refreshes.
  recordRateLimit(400);
  await pass(5);
  expect(newest).toHaveBeenCalledTimes(1);
  await pass(5);
  expect(newest).toHaveBeenCalledTimes(2);
  expect(onRefresh).not.toHaveBeenCalled();
});

test('refreshes after two minutes away', async () => {
  const { onRefresh, pass } = await watch({ intervalMs: MINUTE });
  switchTo('background');
  await pass(1.9);
  switchTo('active');
  expect(onRefresh).not.toHaveBeenCalled();
  switchTo('background');
  // Exactly 120 s is enough, while the 114 s before weren't.
  await pass(2);
  switchTo('active');
  expect(onRefresh).toHaveBeenCalledTimes(1);
});

test('a pull works without the clock, and a failure ends it', async () => {
  const onRefresh = jest.fn().mockRejectedValue(new Error('Нет связи'));
  const { result, pass } = await watch({ onRefresh, enabled: false });
  await act(() => expect(result.current.handleRefresh()).rejects.toThrow('Нет связи'));
  expect(result.current.refreshing).toBe(false);
  // Twenty minutes would hold four default intervals.
  await pass(20);
  expect(onRefresh).toHaveBeenCalledTimes(1);
});
