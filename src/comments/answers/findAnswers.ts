import { findComment } from '@/comments/thread/wallComments';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { WallCommentSchema } from '@/records/vk/vk';
import { readVkItems } from '@/vk/vkPages';

type Sought = {
  owner_id: number;
  post_id: number;
  comment_id?: number;
  message: string;
};

const NEWEST = 100;
/** VK can put the name of whom it answers before an answer. */
const ADDRESSED = /^\[[^\]|]+\|[^\]]*\],?\s*/;

/** Ids of the community's answers in these words, under the post or in that comment's thread. */
export async function findAnswers(
  vk: VkProxyClient,
  { owner_id, post_id, comment_id, message }: Sought,
): Promise<number[]> {
  const answered = comment_id ? await findComment(vk, { owner_id, id: comment_id }) : undefined;
  const reply = await vk.call('wall.getComments', {
    owner_id,
    post_id,
    ...(comment_id && { comment_id: answered?.parents_stack.at(-1) ?? comment_id }),
    sort: 'desc',
    count: NEWEST,
  });
  return readVkItems(reply, WallCommentSchema)
    .items.filter(
      ({ from_id, text, reply_to_comment }) =>
        from_id === owner_id &&
        reply_to_comment === comment_id &&
        [text.trim(), text.trim().replace(ADDRESSED, '')].includes(message),
    )
    .map(({ id }) => id);
}
