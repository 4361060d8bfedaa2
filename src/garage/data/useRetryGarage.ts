import { useQueryClient } from '@tanstack/react-query';
import { utcNow } from '@/records/base';
import type { GarageItem } from '@/records/garage';
import { failGaragePublication, settleGarageAction } from './failGarageAction';
import {
  changeGarageListAhead,
  type GarageAction,
  type GarageOptimisticContext,
  garageActionId,
  garageActionRevision,
  garageMutationRevision,
} from './garageMutation';
import { publishOnce } from './publishOnce';
import { useGarageMutation } from './useGarageMutation';

/** Publishes a failed item again. */
export function useRetryGarage() {
  const client = useQueryClient();
  return useGarageMutation<GarageItem, GarageAction, GarageOptimisticContext>({
    mutationFn: async (action, context) => {
      const id = garageActionId(action);
      const revision = garageMutationRevision(context, id, garageActionRevision(action));
      return publishOnce(id, () => context.api.retry(id, revision));
    },
    onMutate: async (action, context) => {
      const id = garageActionId(action);
      garageMutationRevision(context, id, garageActionRevision(action));
      const updated_at = utcNow();
      return changeGarageListAhead(client, context, (item) =>
        item.id === id ? { ...item, status: 'scheduled', fail_reason: null, updated_at } : item,
      );
    },
    onError: (error, action, ahead, context) =>
      failGaragePublication(client, { error, id: garageActionId(action), ahead, context }),
    onSettled: (_reply, error, _action, ahead, context) =>
      settleGarageAction(client, { error, ahead, context }),
  });
}
