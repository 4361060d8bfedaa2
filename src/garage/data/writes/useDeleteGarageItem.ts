import { useQueryClient } from '@tanstack/react-query';
import { removeItem, removeItems } from '@/core/cache/listChanges';
import { deleteDraft } from '@/drafts/draftStore';
import type { GarageItem } from '@/records/posts/garage';
import { isInGarage } from '../findInGarage';
import { getCachedItems } from '../garageList';
import { clearImported } from '../importedPosts';
import { trashKey } from '../scope/garageScope';
import { scopeDraftStore } from '../scopeDraftStore';
import { garageMutationRevision } from './garageMutation';
import { nameFailure, tellWriteError } from './tellWriteError';
import { useGarageMutation } from './useGarageMutation';
import { writeItem } from './writeItem';

/** Gets how many posts went to the trash, and how many were not deleted. */
export type TrashedCallback = (count: number, skipped?: number) => void;

/**
 * `hard` deletes for good instead of moving to the trash, in one's own garage only. `discardsEdits`: the
 * unsaved edits of the post on this device go, too.
 */
type GarageDeletion = { id: string; rev?: number; hard?: boolean; discardsEdits?: boolean };

type Reply = { trashed?: boolean };

export function useDeleteGarageItem(onTrashed?: TrashedCallback) {
  const client = useQueryClient();
  return useGarageMutation<Reply, GarageDeletion>({
    mutationFn: async ({ id, rev, hard }, context) => {
      const { api, scope } = context;
      const skipsTrash = scope.kind === 'personal' && hard;
      const items = getCachedItems(client, scope);
      try {
        const reply = await writeItem<Reply>(client, context, {
          id,
          seenRevision: garageMutationRevision(context, id, rev),
          optimisticChange: removeItem(id),
          send: async (revision) =>
            (await api.remove(id, revision, skipsTrash)) ?? { trashed: true },
          verify: async () => ((await isInGarage(api, id)) ? undefined : { trashed: !skipsTrash }),
          applyReply: () => removeCachedPosts(getCachedItems(client, scope), [id]),
        });
        if (scope.kind === 'personal') clearImported(items, [id]);
        return reply;
      } finally {
        void client.invalidateQueries({ queryKey: trashKey(scope) });
      }
    },
    onSuccess: ({ trashed }, { id, discardsEdits }, { api }) => {
      if (discardsEdits) void deleteDraft(scopeDraftStore(api), id);
      if (trashed) onTrashed?.(1);
    },
    onError: (error, { id }, { api, items }) =>
      tellWriteError(error, api, id, nameFailure('Не удалён', id, items)),
  });
}

/**
 * The change of the cached list after a deletion. None for the root of a series: the series may have been
 * deleted with it, which only a refetch can tell.
 */
export const removeCachedPosts = (items: GarageItem[] = [], ids: string[]) =>
  items.some(({ parent_id }) => parent_id && ids.includes(parent_id))
    ? undefined
    : removeItems(ids);
