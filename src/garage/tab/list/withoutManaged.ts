import type { GarageItem } from '@/records/posts/garage';
import { type QueuedVkPost, vkPostId } from '@/records/posts/vkQueue';

/** The posts scheduled at VK that no garage item mirrors; others would show twice. */
export function withoutManaged(posts: QueuedVkPost[], items: GarageItem[]): QueuedVkPost[] {
  const managed = new Set(
    items.filter(({ status }) => status === 'vk_managed').map(({ vk_post_id }) => vk_post_id),
  );
  return managed.size === 0 ? posts : posts.filter((post) => !managed.has(vkPostId(post)));
}
