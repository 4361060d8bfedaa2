import { z } from 'zod';
import type { VkProxyClient } from '@/core/service/vkProxy';
import { lazyObject } from '@/records/lazyObject';

const figure = () => z.number().catch(0);

/** What VK counted for one post, for its administrators. */
export const PostReachSchema = lazyObject(() => ({
  post_id: z.int(),
  reach_total: figure(),
  reach_subscribers: figure(),
  reach_viral: figure(),
  reach_ads: figure(),
  links: figure(),
  to_group: figure(),
  join_group: figure(),
  hide: figure(),
  unsubscribe: figure(),
  report: figure(),
}));
export type PostReach = z.output<typeof PostReachSchema>;

/** VK takes at most 30 posts of one wall at a time, and leaves out those that it has no figures for. */
export async function loadReach(
  vk: VkProxyClient,
  owner_id: string | number,
  postIds: number[],
): Promise<PostReach[]> {
  const params = { owner_id, post_ids: postIds.join(',') };
  return z.array(PostReachSchema).parse(await vk.call('stats.getPostReach', params));
}
