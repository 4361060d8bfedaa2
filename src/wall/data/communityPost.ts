import type { WallPost } from '@/records/vk/vk';
import type { VkPage } from '@/vk/vkPages';

/**
 * A post on the wall of one of the account's communities. It names its community itself, as the settings
 * do, so that what is done to it never goes to whichever community is active by then.
 */
export type CommunityPost = WallPost & { group_id: string };

export const ofCommunity =
  (group_id: string) =>
  (post: WallPost): CommunityPost => ({ ...post, group_id });

export type WallPage = VkPage<CommunityPost>;
