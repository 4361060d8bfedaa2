import { useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { toast } from '@/ui/toast';
import type { BatchEntry } from '../GarageApi';
import { invalidateGarageList } from '../garageList';
import { selectableGarageIds } from '../scope/garageRights';
import { trashKey } from '../scope/garageScope';
import {
  changeGarageListAhead,
  type GarageMutationContext,
  type GarageOptimisticContext,
  garageMutationRevision,
  rollbackGarageMutation,
} from './garageMutation';
import type { TrashedCallback } from './useDeleteGarageItem';
import { useGarageMutation } from './useGarageMutation';

type Result = { trashed_count?: number; deleted_count?: number; skipped_ids?: string[] };

/** In a team's garage only what the user may delete goes, each item with its revision. */
function entriesOf(ids: string[], context: GarageMutationContext): BatchEntry[] {
  if (context.scope.kind === 'personal') return ids;
  return selectableGarageIds(context.scope, ids, context.items ?? []).map((id) => ({
    id,
    if_rev: garageMutationRevision(context, id),
  }));
}

const idOf = (entry: BatchEntry) => (typeof entry === 'string' ? entry : entry.id);

export function useBatchDeleteGarage(onTrashed?: TrashedCallback) {
  const client = useQueryClient();
  return useGarageMutation<Result, string[], GarageOptimisticContext>({
    mutationFn: async (ids, context) => {
      const entries = entriesOf(ids, context);
      return entries.length > 0 ? context.api.batchRemove(entries) : { deleted_count: 0 };
    },
    onMutate: async (ids, context) => {
      const gone = new Set(entriesOf(ids, context).map(idOf));
      return changeGarageListAhead(client, context, (item) =>
        gone.has(item.id) ? undefined : item,
      );
    },
    onSuccess: ({ trashed_count, deleted_count, skipped_ids = [] }, _ids, _ahead, context) => {
      const count = (context.scope.kind === 'shared' ? deleted_count : trashed_count) ?? 0;
      if (onTrashed && count > 0) onTrashed(count, skipped_ids.length);
      else if (skipped_ids.length > 0) {
        toast.info('Часть записей не удалена — их изменили или они уже вышли');
      }
    },
    onError: (error, _ids, ahead, context) => {
      rollbackGarageMutation(client, context, ahead);
      if (!isCancel(error)) toast.error(extractErrorMessage(error));
    },
    onSettled: (_reply, _error, _ids, _ahead, context) => {
      void invalidateGarageList(client, context.key);
      void client.invalidateQueries({ queryKey: trashKey(context.scope) });
    },
  });
}
