import { useMutation, useQueryClient } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { toast } from '@/core/toast';
import { useGarageApi } from '../api/useGarageApi';
import { garageKey, PERSONAL_SCOPE } from '../scope/garageScope';
import { addressOf, failureToast, leaveQueue, SUGGESTED, type VkPostRef } from './leaveQueue';
import { VK_POSTPONED_KEY } from './vkQueue';

/** For a screen that tells the outcome itself. */
export function useRejectVkPostSilent() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (post: VkPostRef) => leaveQueue(client, post, SUGGESTED, deletionOf(post)),
  });
}

export function useRejectVkPost() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (post: VkPostRef) => leaveQueue(client, post, SUGGESTED, deletionOf(post)),
    onSuccess: () => toast.success('Предложенный пост отклонён'),
    onError: failureToast('Не удалось отклонить пост'),
  });
}

export function useDeleteVkPost() {
  const client = useQueryClient();
  const garage = useGarageApi(PERSONAL_SCOPE);
  const postponed = { key: VK_POSTPONED_KEY, load: () => garage.postponed() };
  return useMutation({
    mutationFn: (post: VkPostRef) => leaveQueue(client, post, postponed, deletionOf(post)),
    onSuccess: () => {
      toast.success('Отложенный пост удалён');
      void client.invalidateQueries({ queryKey: garageKey(PERSONAL_SCOPE) });
    },
    onError: failureToast('Не удалось удалить отложенный пост'),
  });
}

const deletionOf = (post: VkPostRef) => ({
  write: async () => {
    await api.delete(addressOf(post));
    return true;
  },
  done: true,
});
