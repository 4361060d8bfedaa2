import { createVkProxyApi } from '@/core/api/vkProxy';
import { recheckAfterDelay } from '@/core/api/writeOutcome';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { serviceNow } from '@/records/serviceClock';
import { WallPostSchema } from '@/records/vk/vk';
import { readVkItems } from '@/vk/vkPages';
import { getWallAttachmentRef, removeAccessKey } from '@/vk/wallAttachments';

/** What has become of a post that is no longer in VK's queue. A colleague may have done it too. */
export type StateAfterQueue = 'published' | 'planned' | 'deleted';

const RECENT_MS = 10 * 60_000;

/** Searches the wall and the postponed posts. `text` is the new text if an edit was sent with the request. */
export async function findStateAfterQueue(
  post: Pick<QueuedVkPost, 'owner_id' | 'vk_id' | 'text' | 'attachments' | 'date'> | undefined,
  loadPostponed: () => Promise<QueuedVkPost[]>,
  text = post?.text ?? '',
): Promise<StateAfterQueue> {
  if (!post) throw new Error('The queue was not loaded');
  const { owner_id, vk_id, date } = post;
  // Leaves out older posts with the same text. A postponed post may just have been published before its `date`.
  const since = date ? Math.min(Date.parse(date), serviceNow() - RECENT_MS) / 1000 - 60 : 0;
  const ownMedia = post.attachments.map(({ vk_ref }) => vk_ref && removeAccessKey(vk_ref));
  // VK may publish it under a new id. Without a text it is recognised by its media.
  const isSame = (id: number, words: string, media: (string | null | undefined)[]) =>
    words.trimEnd() === text.trimEnd() &&
    (id === vk_id ||
      text !== '' ||
      media.some((ref) => ref && ownMedia.includes(removeAccessKey(ref))));

  async function findState(): Promise<StateAfterQueue> {
    const reply = await createVkProxyApi('admin').call('wall.get', { owner_id, count: 20 });
    const wall = readVkItems(reply, WallPostSchema).items;
    const isPublished = wall.some(
      (each) =>
        isSame(each.id, each.text, each.attachments.map(getWallAttachmentRef)) &&
        each.date >= since,
    );
    if (isPublished) return 'published';
    const postponed = await loadPostponed();
    const isPlanned = postponed.some(
      (each) =>
        each.owner_id === owner_id &&
        isSame(
          each.vk_id,
          each.text,
          each.attachments.map(({ vk_ref }) => vk_ref),
        ),
    );
    return isPlanned ? 'planned' : 'deleted';
  }
  return recheckAfterDelay(findState, (state) => state !== 'deleted');
}
