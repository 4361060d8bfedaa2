/*
 * Supplies the recent comments with their ways to answer and to delete. Requests go through the
 * service, while the checks whether an answer is there or a comment is gone ask VK directly and
 * need the admin's access. Both lists of comments are invalidated after an answer has arrived and
 * after a deletion, whether it succeeded or not.
 */
import { useQueryClient } from '@tanstack/react-query';
import type { AnswerWay } from '@/comments/answers/answers';
import { isAnswerThere } from '@/comments/answers/findAnswer';
import { deleteComment, deletedMark } from '@/comments/deletion/deletedComments';
import { api } from '@/core/service/api';
import { arrived } from '@/core/service/arrivals';
import { communityOwnerId } from '@/vk/community';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { findComment, VK_WALL_COMMENTS } from '@/vk/wallComments';
import { WALL_COMMENTS_KEY } from './recentComments';

/** An empty reply proves nothing. */
const anythingSaid = (reply: unknown) => (Object.keys(Object(reply)).length > 0 ? true : undefined);

/** Answers and deletions of the recent comments: the service passes them on, and VK tells what it can't. */
export function useFeedWays(): AnswerWay & {
  remove: (groupId: string, commentId: number) => Promise<void>;
} {
  const client = useQueryClient();
  const vk = useAdminVkApi();

  // Throws when there is no VK access, so a check without it fails instead of reporting that
  // nothing was found.
  async function wallOf(groupId: string) {
    if (!vk) throw new Error('Сначала войдите через ВКонтакте');
    return { vk, owner_id: Number(await communityOwnerId(client, vk, groupId)) };
  }
  function reload() {
    for (const queryKey of [WALL_COMMENTS_KEY, VK_WALL_COMMENTS]) {
      void client.invalidateQueries({ queryKey });
    }
  }

  return {
    async send({ group_id, post_id, comment, message }) {
      const body = { group_id, post_id, comment_id: comment?.id, message };
      // A reply of null or {} has no keys, so anythingSaid returns undefined for it and not true.
      arrived((await api.post('/vk/wall-comments/reply', body)).data, anythingSaid);
    },
    async isThere({ group_id, comment, ...answer }) {
      const { vk, owner_id } = await wallOf(group_id);
      return isAnswerThere(vk, { ...answer, owner_id, comment_id: comment?.id });
    },
    onArrived: reload,
    // The finally refreshes the lists after a failure as well, and the caller still gets the
    // rejection.
    remove: (group_id, id) =>
      deleteComment(
        deletedMark(group_id, id),
        () => api.delete(`/vk/wall-comments/${id}`, { params: { group_id } }),
        async () => {
          const { vk, owner_id } = await wallOf(group_id);
          return !(await findComment(vk, { owner_id, id }));
        },
      ).finally(reload),
  };
}
