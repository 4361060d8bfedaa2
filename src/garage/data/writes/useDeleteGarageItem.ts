import { useQueryClient } from '@tanstack/react-query';
import { trashKey } from '../scope/garageScope';
import { failGarageAction, settleGarageAction } from './failGarageAction';
import {
  changeGarageListAhead,
  type GarageOptimisticContext,
  garageMutationRevision,
} from './garageMutation';
import { useGarageMutation } from './useGarageMutation';

/** Hears how many items went to the trash, and how many were left out. */
export type TrashedCallback = (count: number, skipped?: number) => void;

/** `hard` deletes past the trash, in one's own garage only. */
export type GarageDeletion = { id: string; rev?: number; hard?: boolean };

export function useDeleteGarageItem(onTrashed?: TrashedCallback) {
  const client = useQueryClient();
  return useGarageMutation<
    { trashed?: boolean } | undefined,
    GarageDeletion,
    GarageOptimisticContext
  >({
    mutationFn: ({ id, rev, hard }, context) => {
      const past = context.scope.kind === 'personal' && hard;
      return context.api.remove(id, garageMutationRevision(context, id, rev), past);
    },
    onMutate: async ({ id, rev }, context) => {
      garageMutationRevision(context, id, rev);
      return changeGarageListAhead(client, context, (item) => (item.id === id ? undefined : item));
    },
    onSuccess: (reply, _input, _ahead, context) => {
      if (context.scope.kind === 'shared' || reply?.trashed) onTrashed?.(1);
    },
    onError: (error, { id }, ahead, context) =>
      failGarageAction(client, { error, id, ahead, context }),
    onSettled: (_reply, error, _input, ahead, context) => {
      settleGarageAction(client, { error, ahead, context });
      void client.invalidateQueries({ queryKey: trashKey(context.scope) });
    },
  });
}
