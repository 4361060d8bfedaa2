import { useQueryClient } from '@tanstack/react-query';
import { settleGarageAction } from './failGarageAction';
import { useGaragePublication } from './useGaragePublication';

/** Publishes a failed item again. */
export function useRetryGarage() {
  const client = useQueryClient();
  return useGaragePublication({
    operation: 'retry',
    expected: () => ({ status: 'scheduled', fail_reason: null }),
    onSettled: (_reply, error, _action, ahead, context) =>
      settleGarageAction(client, { error, ahead, context }),
  });
}
