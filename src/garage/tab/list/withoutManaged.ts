import type { GarageItem } from '@/records/garage';
import { type VkPost, vkPostId } from '@/records/vkQueue';

/** The postponed posts that no item stands for. */
export function withoutManaged(posts: VkPost[], items: GarageItem[]): VkPost[] {
  const managed = new Set(
    items.filter(({ status }) => status === 'vk_managed').map(({ vk_post_id }) => vk_post_id),
  );
  return managed.size === 0 ? posts : posts.filter((post) => !managed.has(vkPostId(post)));
}
