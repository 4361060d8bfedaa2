import type { QueryClient } from '@tanstack/react-query';
import { fetchComment } from '@/comments/thread/wallComments';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { getCommunityOwnerId } from '@/vk/community';

/** Whether VK no longer has the comment with this key of `getCommentKey`. */
export async function isCommentGone(client: QueryClient, vk: VkProxyClient, mark: string) {
  const end = mark.lastIndexOf('_');
  const owner_id = Number(await getCommunityOwnerId(client, vk, mark.slice(0, end)));
  return !(await fetchComment(vk, { owner_id, id: Number(mark.slice(end + 1)) }));
}
