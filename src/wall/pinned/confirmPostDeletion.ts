import type { QueryClient } from '@tanstack/react-query';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { confirmDeletion } from '@/ui/confirmDeletion';
import { isPublishedFrom } from '@/variables/fillVariables';
import type { CommunityPost } from '../data/communityPost';
import { getMediaRefs } from '../edit/editWallPost';
import { fetchPostToEdit } from './pinnedPost';

/**
 * Right before a post is deleted: asks if somebody has corrected it since it was shown. Resolves with the post as it is
 * by now: the server gives a pin that it renews another id.
 */
export async function confirmPostDeletion(
  cache: QueryClient,
  vk: VkProxyClient,
  post: CommunityPost,
): Promise<CommunityPost> {
  let now = post;
  await confirmDeletion('Пост', { text: post.text, media: getMediaRefs(post) }, async () => {
    const latest = await fetchPostToEdit(cache, vk, post);
    if (!latest) return undefined;
    now = latest.onWall;
    // The server itself keeps the values in a pinned text up to date.
    const isUpdated = isPublishedFrom(post.text, latest.typed.text);
    return { text: isUpdated ? post.text : now.text, media: getMediaRefs(now) };
  });
  return now;
}
