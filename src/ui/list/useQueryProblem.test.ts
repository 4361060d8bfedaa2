import { act, renderHook } from '@testing-library/react-native';
import { useQueryProblem } from './useQueryProblem';

test('an error stays while the query polls, and gives way when the user retries', async () => {
  const polling = { data: undefined, error: null, isRefetchError: false, refetch: async () => {} };
  const failed = { ...polling, error: new Error('Нет связи'), errorUpdateCount: 1 };
  const { result, rerender } = await renderHook(useQueryProblem, { initialProps: failed });
  const again = { ...polling, errorUpdateCount: 1 };
  await rerender(again as never);
  expect(result.current.problem).toBe('Нет связи');
  await act(() => result.current.retry());
  expect(result.current.problem).toBeNull();
});
