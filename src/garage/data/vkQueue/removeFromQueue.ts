import type { QueryClient, QueryKey } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { pollUntil } from '@/core/api/pollUntil';
import { isUnknownOrGone, verifyWrite } from '@/core/api/writeOutcome';
import { optimisticWrite } from '@/core/cache/optimisticWrite';
import { describeFailure } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { fetchSuggested, VK_SUGGESTED_KEY } from './vkQueue';

export type VkPostRef = { owner_id: number; post_id: number };

export const getQueuedPostPath = ({ owner_id, post_id }: VkPostRef) => `/vk/${owner_id}/${post_id}`;
export const isQueuedPost = (post: QueuedVkPost, { owner_id, post_id }: VkPostRef) =>
  post.owner_id === owner_id && post.vk_id === post_id;

type Removal<Reply> = {
  write: () => Promise<Reply>;
  /**
   * The post has left the queue, and nobody knows by whose hand: finds out what has become of it. `queued` is the
   * post as it was there, if it was loaded.
   */
  findOutcome: (queued: QueuedVkPost | undefined) => Promise<Reply>;
  isSlow?: boolean;
};

/**
 * For writes that take a post out of one of VK's queues: it disappears from the list optimistically. After a
 * lost reply, or when the post was gone already, the queue is fetched.
 */
export async function removeFromQueue<Reply>(
  client: QueryClient,
  post: VkPostRef,
  queue: { key: QueryKey; load: () => Promise<QueuedVkPost[]> },
  { write, findOutcome, isSlow }: Removal<Reply>,
): Promise<Reply> {
  const queued = client
    .getQueryData<QueuedVkPost[]>(queue.key)
    ?.find((each) => isQueuedPost(each, post));
  const checkRemoved = async () =>
    (await queue.load()).some((each) => isQueuedPost(each, post)) ? undefined : findOutcome(queued);
  // After a lost reply the service may still be working: that the post is still there proves nothing yet.
  const pollUntilRemoved = async (error: unknown) => {
    const outcome = await pollUntil(checkRemoved, { everyMs: 2000, forMs: 10_000 });
    if (outcome === undefined) throw error;
    return outcome;
  };
  return optimisticWrite<QueuedVkPost[], Reply>(
    client,
    queue.key,
    (posts) => posts.filter((each) => !isQueuedPost(each, post)),
    () =>
      verifyWrite(write(), isSlow ? pollUntilRemoved : checkRemoved, {
        isUncertain: isUnknownOrGone,
      }),
  );
}

export const SUGGESTED_QUEUE = { key: VK_SUGGESTED_KEY, load: fetchSuggested };

export const failureToast = (text: string) => (error: Error) => {
  if (!isCancel(error)) toast.error(describeFailure(error, text));
};
