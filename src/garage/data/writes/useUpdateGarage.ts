import { useQueryClient } from '@tanstack/react-query';
import { changeItem } from '@/core/cache/listChanges';
import { useActiveGroup } from '@/core/community/activeGroup';
import { utcNow } from '@/records/idsAndTimes';
import type { GarageItem, GarageUpdate } from '@/records/posts/garage';
import { getCachedItems } from '../garageList';
import { garageMutationRevision } from './garageMutation';
import { applyGaragePatch, changesSeries, isApplied, wouldPublishAgain } from './garagePatch';
import { ALREADY_OUT_TEXT, tellWriteError } from './tellWriteError';
import { useGarageMutation } from './useGarageMutation';
import { storeInList, writeItem } from './writeItem';

export type GarageUpdateInput = { id: string; patch: GarageUpdate; rev?: number };

export function useUpdateGarage() {
  const client = useQueryClient();
  const { activeGroupId } = useActiveGroup();
  return useGarageMutation<GarageItem, GarageUpdateInput>({
    mutationFn: async ({ id, patch: given, rev }, context) => {
      const { api, scope } = context;
      const seenRevision = garageMutationRevision(context, id, rev);
      const now = utcNow();
      const items = () => getCachedItems(client, scope) ?? [];
      const hasNoGroup = items().some(
        (item) => item.id === id && !item.target_group && !item.vk_post_id,
      );
      // The post's card names the active community. When the post is due, another one can be active.
      const needsGroup = scope.kind === 'personal' && hasNoGroup && given.scheduled_at;
      const patch = needsGroup && activeGroupId ? { target_group: activeGroupId, ...given } : given;
      if (items().some((item) => item.id === id && wouldPublishAgain(item, patch))) {
        throw new Error(ALREADY_OUT_TEXT);
      }
      return writeItem<GarageItem>(client, context, {
        id,
        seenRevision,
        optimisticChange: changeItem<GarageItem>(id, (item) =>
          wouldPublishAgain(item, patch) ? item : applyGaragePatch(item, patch, now),
        ),
        send: (revision) => api.patch(id, patch, revision),
        verify: async () => {
          const stored = await api.getFresh(id);
          return isApplied(patch, stored) ? stored : undefined;
        },
        applyReply: (reply) =>
          changesSeries(reply, patch, items()) ? undefined : storeInList(reply),
      });
    },
    onError: (error, { id, rev }, { api }) => {
      // Only an editor passes its revision, and it shows the error itself.
      if (rev === undefined) return tellWriteError(error, api, id);
    },
  });
}
