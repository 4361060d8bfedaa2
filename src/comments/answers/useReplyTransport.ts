import { useQueryClient } from '@tanstack/react-query';
import type { SentMessage } from '@/chat/createMessageDrafts';
import { api } from '@/core/api/api';
import { VkApiError } from '@/core/api/VkApiError';
import { createVkProxyApi } from '@/core/api/vkProxy';
import { getCommunityOwnerId } from '@/vk/community';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { removeCachedPosts } from '@/wall/data/cachedWall';
import { fetchPostsByIds } from '@/wall/data/wallPosts';
import { refetchComments } from '../refetchComments';
import type { AnswerTarget, ReplyTransport } from './answers';
import { findAnswers } from './findAnswers';

/** The query key prefix of a post that was opened by its id. */
export const OPENED_POST = ['vk-wall-post'] as const;

/**
 * Below a post, answers are sent to VK, which recognizes a retry by its `guid`. From the feed of recent
 * comments they are sent through the server.
 */
export function useReplyTransport(isBelowPost: boolean): ReplyTransport {
  const client = useQueryClient();
  const vk = useAdminVkApi();

  async function getWall(groupId: string) {
    if (!vk) throw new Error('Сначала войдите через ВКонтакте');
    return { vk, owner_id: Number(await getCommunityOwnerId(client, vk, groupId)) };
  }

  async function findAlike(answer: SentMessage<AnswerTarget>) {
    const { vk, owner_id } = await getWall(answer.group_id);
    const wanted = { ...answer, owner_id, comment_id: answer.comment?.id };
    return findAnswers(vk, wanted).catch(orClosePost(answer));
  }

  /** When VK refuses, a colleague may have deleted the post, which is still open here. */
  const orClosePost =
    ({ group_id, post_id }: AnswerTarget) =>
    (error: unknown): never => {
      const isRefusal = error instanceof VkApiError && !error.isUnsure;
      if (isRefusal) closeDeletedPost(group_id, post_id).catch(() => {});
      throw error;
    };

  async function closeDeletedPost(groupId: string, post_id: number) {
    const { vk, owner_id } = await getWall(groupId);
    const { posts } = await fetchPostsByIds(vk, groupId, [{ owner_id, post_id }]);
    if (posts.length > 0) return;
    removeCachedPosts(client, groupId, [{ owner_id, id: post_id }]);
    void client.invalidateQueries({ queryKey: OPENED_POST });
  }

  return {
    async send(answer) {
      const { group_id, post_id, comment, message, guid } = answer;
      if (!isBelowPost) {
        const body = { group_id, post_id, comment_id: comment?.id, message };
        return api.post('/vk/wall-comments/reply', body);
      }
      const { owner_id } = await getWall(group_id);
      const params = {
        owner_id,
        post_id,
        message,
        ...(comment && { reply_to_comment: comment.id }),
        from_group: -owner_id,
        guid,
      };
      return createVkProxyApi('community', group_id)
        .call('wall.createComment', params)
        .catch(orClosePost(answer));
    },
    findAlike,
    isThere: async (answer) => (await findAlike(answer)).some((id) => !answer.known?.includes(id)),
    // Also after a refusal: a colleague may have deleted the comment, which is still in the list.
    reload: () => refetchComments(client),
  };
}
