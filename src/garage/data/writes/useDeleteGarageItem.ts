import { useQueryClient } from '@tanstack/react-query';
import { clientErrorStatus } from '@/core/api/outcome';
import { removeItem, removeItems } from '@/core/cache/listChanges';
import { dropWork } from '@/drafts/unsavedWork';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import type { GarageItem } from '@/records/posts/garage';
import { loadedItems } from '../garageList';
import { clearImported } from '../importedPosts';
import { trashKey } from '../scope/garageScope';
import { scopeDraftStore } from '../scopeDraftStore';
import { garageMutationRevision } from './garageMutation';
import { tellFailure } from './tellFailure';
import { useGarageMutation } from './useGarageMutation';
import { writeItem } from './writeItem';

/** Hears how many items went to the trash, and how many were left out. */
export type TrashedCallback = (count: number, skipped?: number) => void;

/**
 * `hard` deletes past the trash, in one's own garage only. With `withEdits` the user has given up what this
 * device holds unsaved of the post.
 */
export type GarageDeletion = { id: string; rev?: number; hard?: boolean; withEdits?: boolean };

type Reply = { trashed?: boolean };

export function useDeleteGarageItem(onTrashed?: TrashedCallback) {
  const client = useQueryClient();
  return useGarageMutation<Reply, GarageDeletion>({
    mutationFn: async ({ id, rev, hard }, context) => {
      const { api, scope } = context;
      const isPast = scope.kind === 'personal' && hard;
      const items = loadedItems(client, scope);
      try {
        const reply = await writeItem<Reply>(client, context, {
          id,
          seen: garageMutationRevision(context, id, rev),
          change: removeItem(id),
          send: async (revision) => (await api.remove(id, revision, isPast)) ?? { trashed: true },
          look: async () => ((await isGone(api, id)) ? { trashed: !isPast } : undefined),
          settle: () => withoutPosts(loadedItems(client, scope), [id]),
        });
        if (scope.kind === 'personal') clearImported(items, [id]);
        return reply;
      } finally {
        void client.invalidateQueries({ queryKey: trashKey(scope) });
      }
    },
    onSuccess: ({ trashed }, { id, withEdits }, { api }) => {
      if (withEdits) void dropWork(scopeDraftStore(api), id);
      if (trashed) onTrashed?.(1);
    },
    onError: (error, { id }, { api }) => tellFailure(error, api, id),
  });
}

/** The list without the posts; only a reload can tell when a series may have gone with the one it repeats. */
export const withoutPosts = (items: GarageItem[] = [], ids: string[]) =>
  items.some(({ parent_id }) => parent_id && ids.includes(parent_id))
    ? undefined
    : removeItems(ids);

const isGone = (api: Pick<GarageApi, 'getFresh'>, id: string) =>
  api.getFresh(id).then(
    () => false,
    (error) => clientErrorStatus(error) === 404,
  );
