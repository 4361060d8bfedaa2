import { useQuery, useQueryClient } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { verifyWrite } from '@/core/api/outcome';
import { optimisticWrite, useOptimisticData } from '@/core/cache/optimisticWrite';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import { useGarageScope } from '@/garage/data/scope/GarageScopeContext';
import { trashKey } from '@/garage/data/scope/garageScope';
import type { GarageMutationContext } from '@/garage/data/writes/garageMutation';
import { useGarageMutation } from '@/garage/data/writes/useGarageMutation';
import type { TrashItem } from '@/records/posts/trash';

/** `isReturning`: it is being restored, and nothing else can be done with it. */
export type ShownTrashItem = TrashItem & { isReturning?: boolean };

/** What lies in the trash, without what is just being deleted for good. */
export function useTrashList() {
  const garage = useGarageApi();
  const queryKey = trashKey(useGarageScope());
  const query = useQuery<ShownTrashItem[]>({ queryKey, queryFn: () => garage.trash() });
  return { ...query, data: useOptimisticData(queryKey, query.data) };
}

const isSame = (a: TrashItem, b: TrashItem) => a.entity_type === b.entity_type && a.id === b.id;

type Change = (entries: ShownTrashItem[]) => ShownTrashItem[];

const without =
  (entry: TrashItem): Change =>
  (entries) =>
    entries.filter((each) => !isSame(each, entry));

const returning =
  (entry: TrashItem): Change =>
  (entries) =>
    entries.map((each) => (isSame(each, entry) ? { ...each, isReturning: true } : each));

/** Takes an entry out of the trash. When the reply gets lost, the trash tells whether it has left. */
function useLeaveTrash(shown: (entry: TrashItem) => Change) {
  const client = useQueryClient();
  return (
    { api, scope }: GarageMutationContext,
    entry: TrashItem,
    write: () => Promise<unknown>,
  ): Promise<unknown> => {
    const hasLeft = async () =>
      (await api.trash()).some((each) => isSame(each, entry)) ? undefined : true;
    return optimisticWrite<ShownTrashItem[], unknown>(
      client,
      trashKey(scope),
      shown(entry),
      () => verifyWrite(write(), hasLeft),
      () => without(entry),
    );
  };
}

export function useRestoreTrash() {
  const client = useQueryClient();
  const leaveTrash = useLeaveTrash(returning);
  return useGarageMutation<unknown, TrashItem>({
    mutationFn: async (entry, context) => {
      const { entity_type, id } = entry;
      const { scope, key } = context;
      const isPost = entity_type === 'garage';
      if (!isPost && scope.kind === 'shared') {
        throw new Error('В этой корзине доступны только записи группы');
      }
      await leaveTrash(context, entry, () =>
        isPost ? context.api.restore(id) : api.post(`/trash/restore/${entity_type}/${id}`),
      );
      void client.invalidateQueries({ queryKey: isPost ? key : ['parsers'] });
    },
    onSuccess: async (_reply, { entity_type, id, details }, context) => {
      if (entity_type !== 'garage' || details !== 'scheduled') return;
      const post = await context.api.getFresh(id).catch(() => undefined);
      if (post && !post.scheduled_at) toast.info(TIME_PASSED_TEXT);
    },
    onError: (error) => tellError(error),
  });
}

const TIME_PASSED_TEXT = 'Время поста прошло, пока он был в корзине: он вернулся без таймера';

export function usePurgeTrashItem() {
  const leaveTrash = useLeaveTrash(without);
  return useGarageMutation<unknown, TrashItem>({
    mutationFn: async (entry, context) => {
      const { entity_type, id } = entry;
      if (context.scope.kind === 'shared') throw new Error('Удаление навсегда недоступно');
      return leaveTrash(context, entry, () =>
        entity_type === 'garage'
          ? context.api.purge(id)
          : api.delete(`/trash/${entity_type}/${id}`),
      );
    },
    onError: (error) => tellError(error),
  });
}

const MORE_TEXT = 'В корзине прибавилось записей. Посмотрите их и очистите ещё раз';

export function usePurgeAllTrash() {
  const client = useQueryClient();
  return useGarageMutation<void>({
    mutationFn: async (_input, { scope, api: garage }) => {
      if (scope.kind === 'shared') throw new Error('Очистка корзины недоступна');
      const key = trashKey(scope);
      const isEmpty = async () => (await garage.trash()).length === 0 || undefined;
      const seen = client.getQueryData<TrashItem[]>(key) ?? [];
      await optimisticWrite<TrashItem[], unknown>(
        client,
        key,
        () => [],
        async () => {
          // Nobody has agreed to lose what another device has put there since.
          const now = await garage.trash();
          const isKnown = now.every((entry) => seen.some((each) => isSame(each, entry)));
          if (!isKnown) throw new Error(MORE_TEXT);
          return verifyWrite<unknown>(api.delete('/trash'), isEmpty);
        },
      );
    },
    onError: (error) => tellError(error),
  });
}
