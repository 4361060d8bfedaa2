import type { QueryClient } from '@tanstack/react-query';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { confirmDeletion } from '@/ui/confirmDeletion';
import { isFilledFrom } from '@/variables/fillVariables';
import { getWallAttachmentRef, removeAccessKey } from '@/vk/wallAttachments';
import type { CommunityPost } from '../data/communityPost';
import { fetchPostToEdit } from './pinnedPost';

/** What somebody may have corrected in a post, to be compared with an earlier version. */
export const getPostContent = ({ text, attachments }: CommunityPost) => ({
  text,
  media: attachments.map((each) => removeAccessKey(getWallAttachmentRef(each) ?? each.type)),
});

/**
 * Right before a post is deleted: asks if somebody has corrected it since it was shown. Resolves with the post as it is
 * by now: the server gives a pin that it renews another id.
 */
export async function confirmPostDeletion(
  cache: QueryClient,
  vk: VkProxyClient,
  post: CommunityPost,
): Promise<CommunityPost> {
  let now: CommunityPost | undefined;
  await confirmDeletion('Пост', getPostContent(post), async () => {
    const latest = await fetchPostToEdit(cache, vk, post);
    now = latest?.onWall;
    if (!latest) return undefined;
    // The server itself keeps the values in a pinned text up to date.
    const isUpdated = isFilledFrom(post.text, latest.typed.text);
    return getPostContent(isUpdated ? { ...latest.onWall, text: post.text } : latest.onWall);
  });
  return now ?? post;
}
