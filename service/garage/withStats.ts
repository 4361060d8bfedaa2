import type { GarageItem } from '@/records/posts/garage';
import { isUnder, reachOf } from '../vk/methods/wall';
import { vkOf } from '../vk/vkOf';
import type { Account } from '../world';

/** A sent item with what has become of its post on the wall. */
export function withStats(account: Account, item: GarageItem): GarageItem {
  if (item.status !== 'sent' || !item.vk_post_id) return item;
  const vk = vkOf(account);
  const post = vk.posts.find(({ owner_id, id }) => `${owner_id}_${id}` === item.vk_post_id);
  if (!post) return { ...item, status: 'deleted_from_vk' };
  const comments = vk.comments.filter((comment) => isUnder(post, comment));
  return {
    ...item,
    stats: {
      views: post.views.count,
      likes: post.likes.count,
      comments: comments.length,
      reposts: post.reposts.count,
      reach_total: reachOf(post)?.reach_total ?? null,
    },
  };
}
