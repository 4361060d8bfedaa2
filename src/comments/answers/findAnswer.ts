import { findComment } from '@/comments/thread/wallComments';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { WallCommentSchema } from '@/records/vk/vk';
import { readVkItems } from '@/vk/vkPages';

type Sought = {
  owner_id: number;
  post_id: number;
  comment_id?: number;
  message: string;
  /** When it was first sent, in milliseconds. */
  sentAt: number;
};

const NEWEST = 100;
/** So far a phone's clock may be ahead of VK's. */
const CLOCK_MS = 3_600_000;
/** VK can put the name of whom it answers before an answer. */
const ADDRESSED = /^\[[^\]|]+\|[^\]]*\],?\s*/;

/** Whether the community's answer stands under the post: nobody knows that after a lost reply. */
export async function isAnswerThere(
  vk: VkProxyClient,
  { owner_id, post_id, comment_id, message, sentAt }: Sought,
): Promise<boolean> {
  const answered = comment_id ? await findComment(vk, { owner_id, id: comment_id }) : undefined;
  const reply = await vk.call('wall.getComments', {
    owner_id,
    post_id,
    ...(comment_id && { comment_id: answered?.parents_stack.at(-1) ?? comment_id }),
    sort: 'desc',
    count: NEWEST,
  });
  return readVkItems(reply, WallCommentSchema).items.some(
    ({ from_id, text, reply_to_comment, date }) =>
      from_id === owner_id &&
      reply_to_comment === comment_id &&
      // An earlier "Спасибо!" is not this one.
      date * 1000 > sentAt - CLOCK_MS &&
      [text.trim(), text.trim().replace(ADDRESSED, '')].includes(message),
  );
}
