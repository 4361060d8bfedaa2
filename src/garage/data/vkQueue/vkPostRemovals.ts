import { useMutation, useQueryClient } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { toast } from '@/core/toast';
import { useGarageApi } from '../api/useGarageApi';
import { garageKey, PERSONAL_SCOPE } from '../scope/garageScope';
import {
  failureToast,
  getQueuedPostPath,
  removeFromQueue,
  SUGGESTED_QUEUE,
  type VkPostRef,
} from './removeFromQueue';
import { VK_POSTPONED_KEY } from './vkQueue';

/** Without toasts, for a screen that shows the outcome itself. */
export function useRejectVkPostSilent() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (post: VkPostRef) =>
      removeFromQueue(client, post, SUGGESTED_QUEUE, createDeletion(post)),
    meta: { callerTellsError: true },
  });
}

export function useRejectVkPost() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (post: VkPostRef) =>
      removeFromQueue(client, post, SUGGESTED_QUEUE, createDeletion(post)),
    onSuccess: () => toast.success('Предложенный пост отклонён'),
    onError: failureToast('Не удалось отклонить пост'),
  });
}

export function useDeleteVkPost() {
  const client = useQueryClient();
  const garage = useGarageApi(PERSONAL_SCOPE);
  const postponed = { key: VK_POSTPONED_KEY, load: () => garage.postponed() };
  return useMutation({
    mutationFn: (post: VkPostRef) => removeFromQueue(client, post, postponed, createDeletion(post)),
    onSuccess: () => {
      toast.success('Отложенный пост удалён');
      void client.invalidateQueries({ queryKey: garageKey(PERSONAL_SCOPE) });
    },
    onError: failureToast('Не удалось удалить отложенный пост'),
  });
}

const createDeletion = (post: VkPostRef) => ({
  write: async () => {
    await api.delete(getQueuedPostPath(post));
    return true;
  },
  done: true,
});
