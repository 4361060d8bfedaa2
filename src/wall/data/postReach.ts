import { z } from 'zod';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { type PostReach, PostReachSchema } from '@/records/vk/vk';

/** VK takes at most 30 posts of one wall at a time, and leaves out those that it has no figures for. */
export async function loadReach(
  vk: VkProxyClient,
  owner_id: string | number,
  postIds: number[],
): Promise<PostReach[]> {
  const params = { owner_id, post_ids: postIds.join(',') };
  return z.array(PostReachSchema).parse(await vk.call('stats.getPostReach', params));
}
