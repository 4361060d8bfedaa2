import { useQueryClient } from '@tanstack/react-query';
import type { GarageItem, GarageUpdate } from '@/records/garage';
import { utcNow } from '@/records/stamps';
import { type GarageListData, invalidateGarageList } from '../garageList';
import { changeItems, itemsOf } from '../garageListChange';
import { failGarageAction } from './failGarageAction';
import {
  changeGarageListAhead,
  type GarageOptimisticContext,
  garageMutationRevision,
  inItemTurn,
  isGarageListUntouched,
  rollbackGarageMutation,
  writeGarageList,
} from './garageMutation';
import { applyGaragePatch, changesSeries, mergeGarageReply } from './garageUpdate';
import { useGarageMutation } from './useGarageMutation';

export type GarageUpdateInput = { id: string; patch: GarageUpdate; rev?: number };

export function useUpdateGarage() {
  const client = useQueryClient();
  return useGarageMutation<GarageItem, GarageUpdateInput, GarageOptimisticContext>({
    mutationFn: ({ id, patch, rev }, context) =>
      inItemTurn(context, id, () =>
        context.api.patch(id, patch, garageMutationRevision(context, id, rev)),
      ),
    onMutate: async ({ id, patch, rev }, context) => {
      garageMutationRevision(context, id, rev);
      const now = utcNow();
      return changeGarageListAhead(client, context, (item) =>
        item.id === id ? applyGaragePatch(item, patch, now) : item,
      );
    },
    onSuccess: (reply, { patch }, ahead, context) => {
      const isUntouched = isGarageListUntouched(client, context, ahead ?? {});
      writeGarageList(client, context, (list) =>
        changeItems(list, (item) =>
          item.id === reply.id ? mergeGarageReply(item, reply, patch, isUntouched) : item,
        ),
      );
      const items = itemsOf(client.getQueryData<GarageListData>(context.key));
      // A load under way may have read the item before the change, and would bring it back so.
      const isLoading = client.isFetching({ queryKey: context.key }) > 0;
      if (isLoading || ahead?.reloadOwed || changesSeries(reply, patch, items)) {
        void invalidateGarageList(client, context.key);
      }
    },
    onError: (error, { id, rev }, ahead, context) => {
      // An editor names its revision and tells about the failure itself; a row does neither.
      if (rev === undefined) return failGarageAction(client, { error, id, ahead, context });
      rollbackGarageMutation(client, context, ahead);
    },
    onSettled: (_reply, error, _input, _ahead, context) => {
      if (error) void invalidateGarageList(client, context.key);
    },
  });
}
