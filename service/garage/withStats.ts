/*
 * Joins a sent item with its wall post by the combined owner and post id, and returns a copy with
 * current figures. The stored item stays unchanged.
 */
import type { GarageItem } from '@/records/posts/garage';
import { getVk } from '../vk/getVk';
import { getReach, isUnder } from '../vk/methods/wall';
import type { Account } from '../world';

/** A published item with the figures of its post on the wall. */
export function withStats(account: Account, item: GarageItem): GarageItem {
  if (item.status !== 'sent' || !item.vk_post_id) return item;
  const vk = getVk(account);
  const post = vk.posts.find(({ owner_id, id }) => `${owner_id}_${id}` === item.vk_post_id);
  // The status changes in the copy alone; `publish` relies on this to let a vanished post go out
  // again.
  if (!post) return { ...item, status: 'deleted_from_vk' };
  const comments = vk.comments.filter((comment) => isUnder(post, comment));
  return {
    ...item,
    stats: {
      views: post.views.count,
      likes: post.likes.count,
      comments: comments.length,
      reposts: post.reposts.count,
      reach_total: getReach(post)?.reach_total ?? null,
    },
  };
}
