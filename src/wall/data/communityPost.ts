import type { WallPost } from '@/records/vk/vk';
import type { VkPage } from '@/vk/vkPages';

/**
 * A post on the wall of one of the account's communities. It carries its `group_id`, so that a write goes
 * to the right community even if the user has switched to another one meanwhile.
 */
export type CommunityPost = WallPost & { group_id: string };

export const addGroupId =
  (group_id: string) =>
  (post: WallPost): CommunityPost => ({ ...post, group_id });

export type WallPage = VkPage<CommunityPost>;
