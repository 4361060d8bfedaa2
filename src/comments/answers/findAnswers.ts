import { fetchComment } from '@/comments/thread/wallComments';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { WallCommentSchema } from '@/records/vk/vk';
import { readVkItems } from '@/vk/vkPages';

type AnswerQuery = {
  owner_id: number;
  post_id: number;
  comment_id?: number;
  message: string;
};

const MAX_SEARCHED = 100;
/** VK may put a mention of the answered person before the text. */
const MENTION_PREFIX = /^\[[^\]|]+\|[^\]]*\],?\s*/;

/** Ids of the community's answers with exactly this text, under the post or in the comment's thread. */
export async function findAnswers(
  vk: VkProxyClient,
  { owner_id, post_id, comment_id, message }: AnswerQuery,
): Promise<number[]> {
  const answered = comment_id ? await fetchComment(vk, { owner_id, id: comment_id }) : undefined;
  const reply = await vk.call('wall.getComments', {
    owner_id,
    post_id,
    ...(comment_id && { comment_id: answered?.parents_stack.at(-1) ?? comment_id }),
    sort: 'desc',
    count: MAX_SEARCHED,
  });
  return readVkItems(reply, WallCommentSchema)
    .items.filter(
      ({ from_id, text, reply_to_comment }) =>
        from_id === owner_id &&
        reply_to_comment === comment_id &&
        [text.trim(), text.trim().replace(MENTION_PREFIX, '')].includes(message),
    )
    .map(({ id }) => id);
}
