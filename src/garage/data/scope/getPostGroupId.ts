import { findCommunity } from '@/core/community/communityIds';
import type { GarageItem } from '@/records/posts/garage';
import type { GroupEntry } from '@/records/settings/settings';

/**
 * The community of a post in one's own garage. Null while the post names none: it will go to the community
 * that is active then. Once it is published, its VK id tells where.
 */
export function getPostGroupId(
  { target_group, vk_post_id }: Pick<GarageItem, 'target_group' | 'vk_post_id'>,
  groups: readonly GroupEntry[],
): string | null {
  const number = vk_post_id?.match(/^-(\d+)_/)?.[1];
  if (target_group || !number) return target_group;
  return findCommunity(groups, number)?.group_id ?? number;
}

/**
 * The change that gives a post the community that its card names, `null` meaning the active one. It is saved before
 * the post gets a timer or a series, goes out or goes out again: the service would take whichever is active then.
 */
export function nameGroup(
  item: Pick<GarageItem, 'target_group' | 'vk_post_id'>,
  { groups, activeGroupId }: { groups: readonly GroupEntry[]; activeGroupId: string | null },
): { target_group?: string } {
  const named = getPostGroupId(item, groups) ?? activeGroupId;
  return named && !item.target_group ? { target_group: named } : {};
}
