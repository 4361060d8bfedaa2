import { useQueryClient } from '@tanstack/react-query';
import type { SentMessage } from '@/chat/createMessageDrafts';
import { api } from '@/core/api/api';
import { anyNonEmptyReply, validateReply } from '@/core/api/validateReply';
import { createVkProxyApi } from '@/core/api/vkProxy';
import { wasRefused } from '@/core/api/writeOutcome';
import { getCommunityOwnerId } from '@/vk/community';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { refetchComments } from '../refetchComments';
import type { AnswerTarget, ReplyTransport } from './answers';
import { findAnswers } from './findAnswers';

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

  async function findAlike({ group_id, comment, ...answer }: SentMessage<AnswerTarget>) {
    const { vk, owner_id } = await getWall(group_id);
    return findAnswers(vk, { ...answer, owner_id, comment_id: comment?.id });
  }

  return {
    async send({ group_id, post_id, comment, message, guid }) {
      if (!isBelowPost) {
        const body = { group_id, post_id, comment_id: comment?.id, message };
        const { data } = await api.post('/vk/wall-comments/reply', body).catch((error) => {
          // A colleague may have deleted the comment, which is still in the list.
          if (wasRefused(error)) refetchComments(client);
          throw error;
        });
        return validateReply(data, anyNonEmptyReply);
      }
      const { owner_id } = await getWall(group_id);
      return createVkProxyApi('community', group_id).call('wall.createComment', {
        owner_id,
        post_id,
        message,
        ...(comment && { reply_to_comment: comment.id }),
        from_group: -owner_id,
        guid,
      });
    },
    findAlike,
    isThere: async (answer) => (await findAlike(answer)).some((id) => !answer.known?.includes(id)),
    onArrived: () => refetchComments(client),
  };
}
