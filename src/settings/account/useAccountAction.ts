import { useMutation, useMutationState, useQueryClient } from '@tanstack/react-query';
import { logoutAllDevices } from './logoutAllDevices';
import { resetCredentials } from './resetCredentials';

const mutationKey = ['account-action'];
const actions = { everywhere: logoutAllDevices, reset: resetCredentials };
type Action = keyof typeof actions;

/**
 * Runs the slow actions that end in a sign-out, one at a time. The running one is read from the mutation
 * cache, so that the page still shows it after being closed and opened again.
 */
export function useAccountAction() {
  const queryClient = useQueryClient();
  const { mutate } = useMutation({
    mutationKey,
    mutationFn: (action: Action) => actions[action](),
  });
  const [running] = useMutationState({
    filters: { mutationKey, status: 'pending' },
    select: ({ state }) => state.variables as Action,
  });
  return {
    running,
    run(action: Action) {
      if (queryClient.isMutating({ mutationKey }) === 0) mutate(action);
    },
  };
}
