import { useQuery, useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { api } from '@/core/service/api';
import { putBack } from '@/garage/data/garageListChange';
import { useGarageScope } from '@/garage/data/scope/GarageScopeContext';
import { trashKey } from '@/garage/data/scope/garageScope';
import { useGarageApi } from '@/garage/data/useGarageApi';
import { useGarageMutation } from '@/garage/data/writes/useGarageMutation';
import type { TrashItem } from '@/records/trash';
import { toast } from '@/ui/toast';

export function useTrashList() {
  const garage = useGarageApi();
  return useQuery({ queryKey: trashKey(useGarageScope()), queryFn: () => garage.trash() });
}

function tellFailure(error: Error) {
  if (!isCancel(error)) toast.error(extractErrorMessage(error));
}

export function useRestoreTrash() {
  const client = useQueryClient();
  return useGarageMutation<unknown, TrashItem>({
    mutationFn: async ({ entity_type, id }, context) => {
      if (entity_type === 'garage') return context.api.restore(id);
      if (context.scope.kind === 'shared') {
        throw new Error('В этой корзине доступны только записи группы');
      }
      return (await api.post(`/trash/restore/${entity_type}/${id}`)).data;
    },
    onError: tellFailure,
    onSettled: (_reply, _error, _entry, _ahead, { scope, key }) => {
      void client.invalidateQueries({ queryKey: trashKey(scope) });
      if (scope.kind === 'personal') void client.invalidateQueries({ queryKey: ['parsers'] });
      void client.invalidateQueries({ queryKey: key });
    },
  });
}

const refusePurge = () => {
  throw new Error('Удаление навсегда недоступно');
};

export function usePurgeTrashItem() {
  const client = useQueryClient();
  return useGarageMutation<unknown, TrashItem, TrashItem[]>({
    mutationFn: async ({ entity_type, id }, context) => {
      if (context.scope.kind === 'shared') refusePurge();
      if (entity_type === 'garage') return context.api.purge(id);
      await api.delete(`/trash/${entity_type}/${id}`);
    },
    onMutate: async (entry, { scope }) => {
      if (scope.kind === 'shared') refusePurge();
      const queryKey = trashKey(scope);
      await client.cancelQueries({ queryKey });
      const before = client.getQueryData<TrashItem[]>(queryKey);
      client.setQueryData<TrashItem[]>(queryKey, (list) =>
        list?.filter((each) => !isSame(each, entry)),
      );
      return before;
    },
    onError: (error, entry, before, { scope }) => {
      tellFailure(error);
      client.setQueryData<TrashItem[]>(
        trashKey(scope),
        (list) =>
          list &&
          putBack(list, before ?? [], {
            keyOf,
            isMissing: (each) => isSame(each, entry) && !list.some((other) => isSame(other, entry)),
          }),
      );
    },
    onSettled: (_reply, _error, _entry, _before, { scope }) => {
      void client.invalidateQueries({ queryKey: trashKey(scope) });
    },
  });
}

const keyOf = ({ entity_type, id }: TrashItem) => `${entity_type}:${id}`;
const isSame = (a: TrashItem, b: TrashItem) => keyOf(a) === keyOf(b);

export function usePurgeAllTrash() {
  const client = useQueryClient();
  return useGarageMutation<void>({
    mutationFn: async (_input, { scope }) => {
      if (scope.kind === 'shared') throw new Error('Очистка корзины недоступна');
      await api.delete('/trash');
    },
    onError: tellFailure,
    onSettled: (_reply, _error, _input, _ahead, { scope }) => {
      void client.invalidateQueries({ queryKey: trashKey(scope) });
    },
  });
}
