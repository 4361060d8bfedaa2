import { useQueryClient } from '@tanstack/react-query';
import { CanceledError } from 'axios';
import type { GarageItem } from '@/records/garage';
import { utcNow } from '@/records/stamps';
import { failGaragePublication } from './failGarageAction';
import {
  changeGarageListAhead,
  type GarageAction,
  type GarageMutationContext,
  type GarageOptimisticContext,
  garageActionId,
  garageActionRevision,
  garageMutationRevision,
  inItemTurn,
} from './garageMutation';
import { type GarageMutationHandlers, useGarageMutation } from './useGarageMutation';

type Handlers = GarageMutationHandlers<GarageItem, GarageAction, GarageOptimisticContext>;

type Publication = Pick<Handlers, 'onSuccess' | 'onSettled'> & {
  operation: 'sendNow' | 'retry';
  /** What becomes of the item once it is out. */
  expected: (now: string) => Partial<GarageItem>;
};

const running = new Set<string>();

function targetOf(action: GarageAction, context: GarageMutationContext) {
  const id = garageActionId(action);
  return { id, revision: garageMutationRevision(context, id, garageActionRevision(action)) };
}

/** Publishes an item at once. A second press meanwhile publishes nothing. */
export function useGaragePublication({ operation, expected, ...handlers }: Publication) {
  const client = useQueryClient();
  return useGarageMutation<GarageItem, GarageAction, GarageOptimisticContext>({
    ...handlers,
    mutationFn: async (action, context) => {
      const { id, revision } = targetOf(action, context);
      if (running.has(id)) throw new CanceledError('Already being published');
      running.add(id);
      try {
        // A change still on its way must be in what goes out.
        await inItemTurn(context, id, async () => {});
        return await context.api[operation](id, revision);
      } finally {
        running.delete(id);
      }
    },
    onMutate: async (action, context) => {
      const { id } = targetOf(action, context);
      const now = utcNow();
      return changeGarageListAhead(client, context, (item) =>
        item.id === id ? { ...item, ...expected(now), updated_at: now } : item,
      );
    },
    onError: (error, action, ahead, context) =>
      failGaragePublication(client, { error, id: garageActionId(action), ahead, context }),
  });
}
