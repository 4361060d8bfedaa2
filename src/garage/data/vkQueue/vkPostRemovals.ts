/*
 * Deletes posts from VK's two queues: suggestions are rejected, scheduled posts removed. Each
 * mutation gives removeFromQueue a write that sends the DELETE, and a way to name the outcome when
 * the post has left the queue without a clear reply. A post that turns out to be published or
 * planned therefore ends as a success with another state, and the two hooks with toasts choose
 * their message by it. A version the user has seen is compared with the queue before the DELETE
 * goes out.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { useActiveGroup } from '@/core/community/activeGroup';
import { toast } from '@/core/toast';
import { type QueuedVkPost, vkPostId } from '@/records/posts/vkQueue';
import { confirmDeletion } from '@/ui/confirmDeletion';
import { useGarageApi } from '../api/useGarageApi';
import { garageKey, PERSONAL_SCOPE } from '../scope/garageScope';
import { findStateAfterQueue, type StateAfterQueue } from './findStateAfterQueue';
import {
  failureToast,
  getQueuedPostPath,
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
        // Whoever took the post out, the caller gets "deleted": no search for a published or
        // planned copy takes place here, unlike in useRejectVkPost.
        findOutcome: async () => 'deleted',
      }),
    meta: { callerTellsError: true },
  });
}

/** Right before a post is deleted: asks if it has been changed since the user has seen it. */
const confirmSame = (seen: QueuedVkPost, loadQueue: () => Promise<QueuedVkPost[]>) =>
  confirmDeletion('Пост', getComparableParts(seen), async () => {
    const found = (await loadQueue()).find((each) => vkPostId(each) === vkPostId(seen));
    // A post that has left the queue gives undefined instead of its parts, which keeps it apart
    // from one that was changed.
    return found && getComparableParts(found);
  });

export function useRejectVkPost() {
  const { nameIfElsewhere } = useActiveGroup();
  const client = useQueryClient();
  const garage = useGarageApi(PERSONAL_SCOPE);
  return useMutation({
    // `seen` is split off, so that the rest is just the reference that the path and the queue
    // lookup need.
    mutationFn: ({ seen, ...post }: VkPostRef & { seen?: QueuedVkPost }) =>
      removeFromQueue(client, post, SUGGESTED_QUEUE, {
        async write() {
          // Without a seen version the DELETE goes out unasked.
          if (seen) await confirmSame(seen, SUGGESTED_QUEUE.load);
          return deletePost(post);
        },
        // The postponed queue is needed too, since a colleague may have scheduled the suggestion
        // rather than rejected it.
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
  // One loader serves the comparison before the DELETE, the check whether the post has left, and
  // the search for where it went.
  const postponed = { key: VK_POSTPONED_KEY, load: () => garage.postponed() };
  return useMutation({
    mutationFn: (post: QueuedVkPost) => {
      const ref = { owner_id: post.owner_id, post_id: post.vk_id };
      return removeFromQueue(client, ref, postponed, {
        async write() {
          await confirmSame(post, postponed.load);
          return deletePost(ref);
        },
        findOutcome: (queued) => findStateAfterQueue(queued, postponed.load),
      });
    },
    onSuccess: (state, post) =>
      tellState(state, nameIfElsewhere('Отложенный пост удалён', String(-post.owner_id))),
    onError: failureToast('Не удалось удалить отложенный пост'),
    // Also after a failure, because the DELETE may have gone through although its reply was lost.
    onSettled: () => void client.invalidateQueries({ queryKey: garageKey(PERSONAL_SCOPE) }),
  });
}

/**
 * A failed request rejects, so this state is reached only after VK's queue has accepted the
 * deletion through the service.
 */
async function deletePost(post: VkPostRef): Promise<StateAfterQueue> {
  await api.delete(getQueuedPostPath(post));
  return 'deleted';
}

/** Tells what has become of the post: it may have been published or planned before the request. */
function tellState(state: StateAfterQueue, successText: string) {
  // The other states are told as information: the post is out of the queue, but it was not
  // deleted.
  if (state === 'deleted') toast.success(successText);
  else
    toast.info(state === 'published' ? 'Этот пост уже опубликован' : 'Этот пост уже запланирован');
}
