import type { VkProxyClient } from '@/core/api/vkProxy';
import { confirmDeletion } from '@/ui/confirmDeletion';
import { hasVariables } from '@/variables/fillVariables';
import { getWallAttachmentRef, removeAccessKey } from '@/vk/wallAttachments';
import type { CommunityPost } from '../data/communityPost';
import { fetchPost } from '../data/wallPosts';
import { fetchPinnedConfig } from './pinnedConfig';

/** What somebody may have corrected in a post, to be compared with an earlier version. */
export const getPostContent = ({ text, attachments }: CommunityPost) => ({
  text,
  media: attachments.map((each) => removeAccessKey(getWallAttachmentRef(each) ?? each.type)),
});

/** Right before a post is deleted: asks if somebody has corrected it since it was shown. */
export async function confirmPostDeletion(vk: VkProxyClient, post: CommunityPost): Promise<void> {
  // The server itself keeps the values in a pinned text up to date.
  const isUpdated = post.is_pinned && hasVariables((await fetchPinnedConfig(post.group_id)).text);
  const toContent = (shown: CommunityPost) =>
    getPostContent(isUpdated ? { ...shown, text: '' } : shown);
  await confirmDeletion('Пост', toContent(post), async () => {
    const now = await fetchPost(vk, post);
    return now && toContent(now);
  });
}
