import { recheckAfterDelay } from '@/core/api/outcome';
import { createVkProxyApi } from '@/core/api/vkProxy';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { WallPostSchema } from '@/records/vk/vk';
import { readVkItems } from '@/vk/vkPages';

/** Where a post is after it has left a queue of VK: it can have been published, planned or deleted by anybody. */
export type AfterQueue = 'published' | 'planned' | 'deleted';

/** `text`: the post's words now, if they were changed on the way. Throws when nobody can tell. */
export async function findAfterQueue(
  post: QueuedVkPost | undefined,
  loadPostponed: () => Promise<QueuedVkPost[]>,
  text = post?.text ?? '',
): Promise<AfterQueue> {
  if (!post) throw new Error('The queue was not loaded');
  const { owner_id, vk_id, date } = post;
  // Both times are VK's own.
  const since = date ? Date.parse(date) / 1000 - 60 : 0;
  const isSame = (id: number, words: string) =>
    words.trimEnd() === text.trimEnd() && (id === vk_id || text !== '');

  async function look(): Promise<AfterQueue> {
    const reply = await createVkProxyApi('admin').call('wall.get', { owner_id, count: 20 });
    const wall = readVkItems(reply, WallPostSchema).items;
    if (wall.some((each) => isSame(each.id, each.text) && each.date >= since)) return 'published';
    const postponed = await loadPostponed();
    const isPlanned = postponed.some(
      (each) => each.owner_id === owner_id && isSame(each.vk_id, each.text),
    );
    return isPlanned ? 'planned' : 'deleted';
  }
  return recheckAfterDelay(look, (place) => place !== 'deleted');
}
