import { useQueryClient } from '@tanstack/react-query';
import { verifyWrite } from '@/core/api/outcome';
import { removeItems } from '@/core/cache/listChanges';
import { optimisticWrite } from '@/core/cache/optimisticWrite';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import type { BatchEntry, BatchResult, GarageApi } from '@/garage/data/api/GarageApi';
import { type GarageListData, getCachedItems } from '../garageList';
import { clearImported } from '../importedPosts';
import { garageItemEditable, selectableGarageIds } from '../scope/garageRights';
import { GARAGE_PAGE_SIZE, trashKey } from '../scope/garageScope';
import { type GarageMutationContext, garageMutationRevision } from './garageMutation';
import { removeCachedPosts, type TrashedCallback } from './useDeleteGarageItem';
import { useGarageMutation } from './useGarageMutation';

/** In a team's garage only the posts that the user may delete, each with its revision. */
function toBatchEntries(ids: string[], context: GarageMutationContext): BatchEntry[] {
  if (context.scope.kind === 'personal') return ids;
  return selectableGarageIds(ids, context.items ?? [], (item) =>
    garageItemEditable(context.scope, item),
  ).map((id) => ({
    id,
    if_rev: garageMutationRevision(context, id),
  }));
}

const getEntryId = (entry: BatchEntry) => (typeof entry === 'string' ? entry : entry.id);

/** The result of a deletion whose reply was lost: what the garage doesn't hold any more. */
async function findDeleted(
  api: Pick<GarageApi, 'list'>,
  ids: string[],
  hard = false,
): Promise<BatchResult | undefined> {
  const skipped_ids: string[] = [];
  for (let offset = 0, total = 1; offset < total; offset += GARAGE_PAGE_SIZE) {
    const page = await api.list(offset);
    skipped_ids.push(...page.items.flatMap(({ id }) => (ids.includes(id) ? id : [])));
    total = page.total;
  }
  const count = ids.length - skipped_ids.length;
  const trashed_count = hard ? 0 : count;
  return count > 0 ? { trashed_count, deleted_count: count, skipped_ids } : undefined;
}

/** `hard`: the user knows that the trash is off. */
type BatchDeletion = { ids: string[]; hard?: boolean };

export function useBatchDeleteGarage(onTrashed?: TrashedCallback) {
  const client = useQueryClient();
  return useGarageMutation<BatchResult, BatchDeletion>({
    mutationFn: async ({ ids: asked, hard }, context) => {
      const { api, key, scope } = context;
      const entries = toBatchEntries(asked, context);
      const ids = entries.map(getEntryId);
      if (ids.length === 0) return { trashed_count: 0, deleted_count: 0, skipped_ids: [] };
      const items = getCachedItems(client, scope);
      try {
        const result = await optimisticWrite<GarageListData, BatchResult>(
          client,
          key,
          removeItems(ids),
          () => verifyWrite(api.batchRemove(entries, hard), () => findDeleted(api, ids, hard)),
          ({ skipped_ids }) =>
            skipped_ids.length > 0
              ? undefined
              : removeCachedPosts(getCachedItems(client, scope), ids),
        );
        const isDeleted = (id: string) => !result.skipped_ids.includes(id);
        if (scope.kind === 'personal') clearImported(items, ids.filter(isDeleted));
        return result;
      } finally {
        void client.invalidateQueries({ queryKey: trashKey(scope) });
      }
    },
    onSuccess: ({ trashed_count, deleted_count, skipped_ids }, _ids, { scope }) => {
      const count = scope.kind === 'shared' ? deleted_count : trashed_count;
      if (onTrashed && count > 0) onTrashed(count, skipped_ids.length);
      else if (skipped_ids.length > 0) {
        toast.info('Часть записей не удалена — их изменили или они уже вышли');
      }
    },
    onError: (error) => tellError(error),
  });
}
