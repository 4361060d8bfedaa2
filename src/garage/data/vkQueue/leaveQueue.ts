import type { QueryClient, QueryKey } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { verifyWrite } from '@/core/api/outcome';
import { pollUntil } from '@/core/api/pollUntil';
import { optimisticWrite } from '@/core/cache/optimisticWrite';
import { toast } from '@/core/toast';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { loadSuggested, VK_SUGGESTED_KEY } from './vkQueue';

export type VkPostRef = { owner_id: number; post_id: number };

export const addressOf = ({ owner_id, post_id }: VkPostRef) => `/vk/${owner_id}/${post_id}`;
export const isIt = (post: QueuedVkPost, { owner_id, post_id }: VkPostRef) =>
  post.owner_id === owner_id && post.vk_id === post_id;

/** Takes a post out of one of VK's queues. When the reply gets lost, the queue tells whether it has left. */
export async function leaveQueue<Reply>(
  client: QueryClient,
  post: VkPostRef,
  queue: { key: QueryKey; load: () => Promise<QueuedVkPost[]> },
  { write, done, isSlow }: { write: () => Promise<Reply>; done: Reply; isSlow?: boolean },
): Promise<Reply> {
  const hasLeft = async () =>
    (await queue.load()).some((each) => isIt(each, post)) ? undefined : done;
  // The service may still be at it when the connection breaks: a post that is there proves nothing yet.
  const waitForIt = async (error: unknown) => {
    const outcome = await pollUntil(hasLeft, { everyMs: 2000, forMs: 10_000 });
    if (outcome === undefined) throw error;
    return outcome;
  };
  return optimisticWrite<QueuedVkPost[], Reply>(
    client,
    queue.key,
    (posts) => posts.filter((each) => !isIt(each, post)),
    () => verifyWrite(write(), isSlow ? waitForIt : hasLeft),
  );
}

export const SUGGESTED = { key: VK_SUGGESTED_KEY, load: loadSuggested };

export const failureToast = (text: string) => (error: Error) => {
  if (!isCancel(error)) toast.error(text);
};
