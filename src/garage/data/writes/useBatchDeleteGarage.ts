import { useQueryClient } from '@tanstack/react-query';
import { clientErrorStatus, verifyWrite } from '@/core/api/writeOutcome';
import { removeItems } from '@/core/cache/listChanges';
import { optimisticWrite } from '@/core/cache/optimisticWrite';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import type { BatchResult, GarageApi } from '@/garage/data/api/GarageApi';
import { findInGarage } from '../findInGarage';
import { type GarageListData, getCachedItems } from '../garageList';
import { clearImported } from '../importedPosts';
import { garageItemEditable, selectableGarageIds } from '../scope/garageRights';
import { GARAGE_PAGE_SIZE, trashKey } from '../scope/garageScope';
import {
  assertGarageMutationCurrent,
  type GarageMutationContext,
  garageMutationRevision,
} from './garageMutation';
import { removeCachedPosts, type TrashedCallback } from './useDeleteGarageItem';
import { useGarageMutation } from './useGarageMutation';
import { awaitOwnRevision } from './writeItem';

type BatchDeletion = {
  /** Of an id alone, the cached list tells the revision. */
  posts: (string | { id: string; rev?: number })[];
  /** The user knows that the trash is off. */
  hard?: boolean;
};

/** The posts with the revisions that the user saw; in a team's garage only those that he may delete. */
function toBatchEntries(deletion: BatchDeletion, context: GarageMutationContext) {
  const { scope, items = [] } = context;
  const posts = deletion.posts.map((post) => (typeof post === 'string' ? { id: post } : post));
  const ids = posts.map(({ id }) => id);
  const editable = new Set(
    selectableGarageIds(ids, items, (item) => garageItemEditable(scope, item)),
  );
  return posts
    .filter(({ id }) => scope.kind === 'personal' || editable.has(id))
    .map(({ id, rev }) => ({ id, if_rev: garageMutationRevision(context, id, rev) }));
}

/** The posts among `ids` that the garage holds now, with their revisions. */
async function fetchRevisions(api: Pick<GarageApi, 'list'>, ids: string[]) {
  const revisions = new Map<string, number>();
  await findInGarage(api, (items) => {
    for (const { id, edit_rev } of items) if (ids.includes(id)) revisions.set(id, edit_rev);
    return revisions.size === ids.length || undefined;
  });
  return revisions;
}

/** The same for one's own garage, where a few posts take fewer requests than all the pages. */
async function fetchOwnRevisions({ api, items = [] }: GarageMutationContext, ids: string[]) {
  if (ids.length > items.length / GARAGE_PAGE_SIZE) return fetchRevisions(api, ids);
  const revisions = new Map<string, number>();
  const fetchRevision = async (id: string) => {
    try {
      revisions.set(id, (await api.getFresh(id)).edit_rev);
    } catch (error) {
      if (clientErrorStatus(error) !== 404) throw error;
    }
  };
  await Promise.all(ids.map(fetchRevision));
  return revisions;
}

/** The result of a deletion whose reply was lost: what the garage doesn't hold any more. */
async function findDeleted(
  api: Pick<GarageApi, 'list'>,
  ids: string[],
  hard = false,
): Promise<BatchResult | undefined> {
  const skipped_ids = [...(await fetchRevisions(api, ids)).keys()];
  const count = ids.length - skipped_ids.length;
  const trashed_count = hard ? 0 : count;
  return count > 0 ? { trashed_count, deleted_count: count, skipped_ids } : undefined;
}

/**
 * Deletes the posts that are still as the user saw them. A team's service compares the revisions itself; the
 * request for one's own garage has none, so they are compared with the service's right before it.
 */
async function deleteUnchanged(
  context: GarageMutationContext,
  seen: ReturnType<typeof toBatchEntries>,
  hard?: boolean,
): Promise<BatchResult> {
  const { api, scope } = context;
  const entries = await Promise.all(
    seen.map(async ({ id, if_rev }) => ({ id, if_rev: await awaitOwnRevision(id, if_rev) })),
  );
  let unchanged = entries;
  if (scope.kind === 'personal') {
    const revisions = await fetchOwnRevisions(
      context,
      entries.map(({ id }) => id),
    );
    unchanged = entries.filter(
      ({ id, if_rev }) => revisions.has(id) && revisions.get(id) === (if_rev ?? revisions.get(id)),
    );
  }
  const changed = entries.filter((entry) => !unchanged.includes(entry)).map(({ id }) => id);
  if (unchanged.length === 0) return { trashed_count: 0, deleted_count: 0, skipped_ids: changed };
  assertGarageMutationCurrent(context);
  const ids = unchanged.map(({ id }) => id);
  const result = await verifyWrite(api.batchRemove(unchanged, hard), () =>
    findDeleted(api, ids, hard),
  );
  return { ...result, skipped_ids: [...result.skipped_ids, ...changed] };
}

export function useBatchDeleteGarage(onTrashed?: TrashedCallback) {
  const client = useQueryClient();
  return useGarageMutation<BatchResult, BatchDeletion>({
    mutationFn: async (deletion, context) => {
      const { key, scope } = context;
      const { hard } = deletion;
      const entries = toBatchEntries(deletion, context);
      const ids = entries.map(({ id }) => id);
      if (ids.length === 0) return { trashed_count: 0, deleted_count: 0, skipped_ids: [] };
      const items = getCachedItems(client, scope);
      try {
        const result = await optimisticWrite<GarageListData, BatchResult>(
          client,
          key,
          removeItems(ids),
          () => deleteUnchanged(context, entries, hard),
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
    onError: (error) => tellError(error, 'Посты не удалены'),
  });
}
