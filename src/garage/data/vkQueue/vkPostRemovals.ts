import { useMutation, useQueryClient } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { useActiveGroup } from '@/core/community/activeGroup';
import { toast } from '@/core/toast';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { confirmDeletion } from '@/ui/confirmDeletion';
import { useGarageApi } from '../api/useGarageApi';
import { garageKey, PERSONAL_SCOPE } from '../scope/garageScope';
import { findStateAfterQueue, type StateAfterQueue } from './findStateAfterQueue';
import {
  failureToast,
  getQueuedPostPath,
  isQueuedPost,
  removeFromQueue,
  SUGGESTED_QUEUE,
  type VkPostRef,
} from './removeFromQueue';
import { getComparableParts } from './useEditVkPost';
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
  const { nameIfElsewhere } = useActiveGroup();
  const client = useQueryClient();
  const garage = useGarageApi(PERSONAL_SCOPE);
  return useMutation({
    mutationFn: (post: VkPostRef) =>
      removeFromQueue(client, post, SUGGESTED_QUEUE, {
        write: () => deletePost(post),
        findOutcome: (queued) => findStateAfterQueue(queued, () => garage.postponed()),
      }),
    onSuccess: (state, post) =>
      tellState(state, nameIfElsewhere('Предложенный пост отклонён', String(-post.owner_id))),
    onError: failureToast('Не удалось отклонить пост'),
  });
}

export function useDeleteVkPost() {
  const { nameIfElsewhere } = useActiveGroup();
  const client = useQueryClient();
  const garage = useGarageApi(PERSONAL_SCOPE);
  const postponed = { key: VK_POSTPONED_KEY, load: () => garage.postponed() };
  return useMutation({
    mutationFn: (post: QueuedVkPost) => {
      const ref = { owner_id: post.owner_id, post_id: post.vk_id };
      const findParts = async () => {
        const found = (await postponed.load()).find((each) => isQueuedPost(each, ref));
        return found && getComparableParts(found);
      };
      return removeFromQueue(client, ref, postponed, {
        async write() {
          await confirmDeletion('Пост', getComparableParts(post), findParts);
          return deletePost(ref);
        },
        findOutcome: (queued) => findStateAfterQueue(queued, postponed.load),
      });
    },
    onSuccess: (state, post) =>
      tellState(state, nameIfElsewhere('Отложенный пост удалён', String(-post.owner_id))),
    onError: failureToast('Не удалось удалить отложенный пост'),
    onSettled: () => void client.invalidateQueries({ queryKey: garageKey(PERSONAL_SCOPE) }),
  });
}

async function deletePost(post: VkPostRef): Promise<StateAfterQueue> {
  await api.delete(getQueuedPostPath(post));
  return 'deleted';
}

/** Tells what has become of the post: it may have been published or planned before the request. */
function tellState(state: StateAfterQueue, successText: string) {
  if (state === 'deleted') toast.success(successText);
  else
    toast.info(state === 'published' ? 'Этот пост уже опубликован' : 'Этот пост уже запланирован');
}
