import { useQueryClient } from '@tanstack/react-query';
import { changeItem } from '@/core/cache/listChanges';
import { useActiveGroup } from '@/core/community/activeGroup';
import { OutcomeError } from '@/core/errors/tellError';
import { utcNow } from '@/records/idsAndTimes';
import type { GarageItem, GarageUpdate } from '@/records/posts/garage';
import { getCachedItems } from '../garageList';
import { nameGroup } from '../scope/getPostGroupId';
import { garageMutationRevision } from './garageMutation';
import { applyGaragePatch, changesSeries, isApplied, wouldPublishAgain } from './garagePatch';
import { ALREADY_OUT_TEXT, nameFailure, tellWriteError } from './tellWriteError';
import { useGarageMutation } from './useGarageMutation';
import { storeInList, writeItem } from './writeItem';

type GarageUpdateInput = { id: string; patch: GarageUpdate; rev?: number };

export function useUpdateGarage() {
  const client = useQueryClient();
  const communities = useActiveGroup();
  return useGarageMutation<GarageItem, GarageUpdateInput>({
    mutationFn: async ({ id, patch: given, rev }, context) => {
      const { api, scope } = context;
      const seenRevision = garageMutationRevision(context, id, rev);
      const now = utcNow();
      const items = () => getCachedItems(client, scope) ?? [];
      const timed = given.scheduled_at && items().find((item) => item.id === id);
      const isPersonal = scope.kind === 'personal';
      const patch = timed && isPersonal ? { ...nameGroup(timed, communities), ...given } : given;
      if (items().some((item) => item.id === id && wouldPublishAgain(item, patch))) {
        throw new OutcomeError(ALREADY_OUT_TEXT);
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
    onError: (error, { id, rev }, { api, items }) => {
      // A caller that passes the revision handles the error itself.
      if (rev === undefined)
        return tellWriteError(error, api, id, nameFailure('Не изменён', id, items));
    },
  });
}
