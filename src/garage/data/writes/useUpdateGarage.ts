import { useQueryClient } from '@tanstack/react-query';
import { changeItem } from '@/core/cache/listChanges';
import { useActiveGroup } from '@/core/community/activeGroup';
import type { GarageItem, GarageUpdate } from '@/records/posts/garage';
import { utcNow } from '@/records/stamps';
import { loadedItems } from '../garageList';
import { garageMutationRevision } from './garageMutation';
import { applyGaragePatch, changesSeries, isApplied, wouldPublishAgain } from './garagePatch';
import { ALREADY_OUT_TEXT, tellFailure } from './tellFailure';
import { useGarageMutation } from './useGarageMutation';
import { withStored, writeItem } from './writeItem';

export type GarageUpdateInput = { id: string; patch: GarageUpdate; rev?: number };

export function useUpdateGarage() {
  const client = useQueryClient();
  const { activeGroupId } = useActiveGroup();
  return useGarageMutation<GarageItem, GarageUpdateInput>({
    mutationFn: async ({ id, patch: given, rev }, context) => {
      const { api, scope } = context;
      const seen = garageMutationRevision(context, id, rev);
      const now = utcNow();
      const items = () => loadedItems(client, scope) ?? [];
      const isNameless = items().some(
        (item) => item.id === id && !item.target_group && !item.vk_post_id,
      );
      // Its card names the active community; when its time comes, another one can be active.
      const isPlanned = scope.kind === 'personal' && isNameless && given.scheduled_at;
      const patch = isPlanned && activeGroupId ? { target_group: activeGroupId, ...given } : given;
      if (items().some((item) => item.id === id && wouldPublishAgain(item, patch))) {
        throw new Error(ALREADY_OUT_TEXT);
      }
      return writeItem<GarageItem>(client, context, {
        id,
        seen,
        change: changeItem<GarageItem>(id, (item) =>
          wouldPublishAgain(item, patch) ? item : applyGaragePatch(item, patch, now),
        ),
        send: (revision) => api.patch(id, patch, revision),
        look: async () => {
          const stored = await api.getFresh(id);
          return isApplied(patch, stored) ? stored : undefined;
        },
        settle: (reply) => (changesSeries(reply, patch, items()) ? undefined : withStored(reply)),
      });
    },
    onError: (error, { id, rev }, { api }) => {
      // An editor names its revision and tells about the failure itself; a row does neither.
      if (rev === undefined) return tellFailure(error, api, id);
    },
  });
}
