/*
 * Finds the queued VK post behind a garage record by the pair of ids in `vk_post_id`, and makes a
 * substitute from the record's own fields if the queue has no such post.
 */
import { findCommunity } from '@/core/community/communityIds';
import type { GarageItem } from '@/records/posts/garage';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import type { GroupEntry } from '@/records/settings/settings';

/** The VK post that a garage record mirrors. Built from the record if VK's queue isn't loaded. */
export function mirrorToVkPost(
  item: GarageItem,
  postponed: readonly QueuedVkPost[],
  groups: readonly GroupEntry[],
): QueuedVkPost | null {
  // For "-123_45" the owner is -123 and the post 45. A missing id or another format gives no
  // match, and the empty array then leaves both parts undefined.
  const [, owner, id] = /^(-?\d+)_(\d+)$/.exec(item.vk_post_id ?? '') ?? [];
  if (!owner || !id) return null;
  const [owner_id, vk_id] = [Number(owner), Number(id)];
  const known = postponed.find((post) => post.owner_id === owner_id && post.vk_id === vk_id);
  if (known) return known;
  // Without a target group the owner's id serves, less its minus sign: -123 becomes "123".
  const group_id = item.target_group ?? String(Math.abs(owner_id));
  return {
    vk_id,
    owner_id,
    text: item.post_text ?? '',
    attachments: item.post_attachments,
    date: item.scheduled_at,
    source: 'postponed',
    group_id,
    group_name: findCommunity(groups, group_id)?.display_name ?? group_id,
    from_id: 0,
    from_name: '',
    from_photo: '',
  };
}
