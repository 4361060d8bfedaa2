import { findCommunity } from '@/core/community/findCommunity';
import type { GarageItem } from '@/records/posts/garage';
import type { GroupEntry } from '@/records/settings/settings';

/**
 * The community in which a post of one's own garage is, or will be. Nothing for one that goes to the
 * community in use; once it is out, another one may be in use.
 */
export function communityOf(
  { target_group, vk_post_id }: Pick<GarageItem, 'target_group' | 'vk_post_id'>,
  groups: readonly GroupEntry[],
): string | null {
  const number = vk_post_id?.match(/^-(\d+)_/)?.[1];
  if (target_group || !number) return target_group;
  return findCommunity(groups, number)?.group_id ?? number;
}
