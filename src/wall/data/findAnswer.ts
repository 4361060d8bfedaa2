import type { VkProxyClient } from '@/core/service/vkProxy';
import { WallCommentSchema } from '@/records/vk';
import { readVkItems } from '@/vk/vkPages';
import { findComment } from '@/vk/wallComments';

type Sought = { owner_id: number; post_id: number; comment_id?: number; message: string };

const NEWEST = 100;

/** Whether the community's answer stands under the post: nobody knows that after a lost reply. */
export async function isAnswerThere(
  vk: VkProxyClient,
  { owner_id, post_id, comment_id, message }: Sought,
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
    ({ from_id, text, reply_to_comment }) =>
      from_id === owner_id &&
      reply_to_comment === comment_id &&
      // VK can put the name of whom it answers before it.
      text.trim().endsWith(message),
  );
}
