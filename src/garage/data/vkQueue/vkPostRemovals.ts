import { useMutation, useQueryClient } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { toast } from '@/core/toast';
import { useGarageApi } from '../api/useGarageApi';
import { garageKey, PERSONAL_SCOPE } from '../scope/garageScope';
import { type AfterQueue, findAfterQueue } from './findAfterQueue';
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
      removeFromQueue(client, post, SUGGESTED_QUEUE, {
        write: () => deletePost(post),
        findOutcome: async () => 'deleted',
      }),
    meta: { callerTellsError: true },
  });
}

export function useRejectVkPost() {
  const client = useQueryClient();
  const garage = useGarageApi(PERSONAL_SCOPE);
  return useMutation({
    mutationFn: (post: VkPostRef) =>
      removeFromQueue(client, post, SUGGESTED_QUEUE, {
        write: () => deletePost(post),
        findOutcome: (queued) => findAfterQueue(queued, () => garage.postponed()),
      }),
    onSuccess: (place) => tellPlace(place, 'Предложенный пост отклонён'),
    onError: failureToast('Не удалось отклонить пост'),
  });
}

export function useDeleteVkPost() {
  const client = useQueryClient();
  const garage = useGarageApi(PERSONAL_SCOPE);
  const postponed = { key: VK_POSTPONED_KEY, load: () => garage.postponed() };
  return useMutation({
    mutationFn: (post: VkPostRef) =>
      removeFromQueue(client, post, postponed, {
        write: () => deletePost(post),
        findOutcome: (queued) => findAfterQueue(queued, postponed.load),
      }),
    onSuccess: (place) => {
      tellPlace(place, 'Отложенный пост удалён');
      void client.invalidateQueries({ queryKey: garageKey(PERSONAL_SCOPE) });
    },
    onError: failureToast('Не удалось удалить отложенный пост'),
  });
}

async function deletePost(post: VkPostRef): Promise<AfterQueue> {
  await api.delete(getQueuedPostPath(post));
  return 'deleted';
}

/** A colleague, or the post's own time, can have been faster. */
function tellPlace(place: AfterQueue, done: string) {
  if (place === 'deleted') toast.success(done);
  else
    toast.info(place === 'published' ? 'Этот пост уже опубликован' : 'Этот пост уже запланирован');
}
