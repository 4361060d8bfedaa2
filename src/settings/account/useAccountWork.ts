import { useMutation, useMutationState, useQueryClient } from '@tanstack/react-query';
import { resetConnection } from './resetConnection';
import { signOutEverywhere } from './signOutEverywhere';

const mutationKey = ['account-work'];
const works = { everywhere: signOutEverywhere, reset: resetConnection };
type Work = keyof typeof works;

/** What ends in a sign-out and takes its time: one at a time, also when the page is left and opened again. */
export function useAccountWork() {
  const queryClient = useQueryClient();
  const { mutate } = useMutation({ mutationKey, mutationFn: (work: Work) => works[work]() });
  const [running] = useMutationState({
    filters: { mutationKey, status: 'pending' },
    select: ({ state }) => state.variables as Work,
  });
  return {
    running,
    run(work: Work) {
      if (queryClient.isMutating({ mutationKey }) === 0) mutate(work);
    },
  };
}
