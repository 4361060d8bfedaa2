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

export const LOST_GROUP_TEXT = 'Сообщество больше не подключено, пост не выйдет. Выберите другое';

type Groups = { groups: readonly GroupEntry[]; canChooseGroup: boolean };

/** Whether the post waits for a community that was disconnected. */
export const hasLostGroup = (
  { target_group, vk_post_id, status }: Pick<GarageItem, 'target_group' | 'vk_post_id' | 'status'>,
  { groups, canChooseGroup }: Groups,
): boolean =>
  canChooseGroup &&
  groups.length > 0 &&
  status !== 'sent' &&
  !vk_post_id &&
  target_group !== null &&
  target_group !== '' &&
  !findCommunity(groups, target_group);

/**
 * The change that gives a post the community that its card names, `null` meaning the active one. It is saved before
 * the post gets a timer or a series, goes out or goes out again: the service would take whichever is active then.
 */
export function nameGroup(
  item: Pick<GarageItem, 'target_group' | 'vk_post_id'>,
  { groups, activeGroupId }: { groups: readonly GroupEntry[]; activeGroupId: string | null },
): { target_group?: string } {
  const named = getPostGroupId(item, groups) ?? activeGroupId;
  // A post that comes back from the trash may name its community by an id that it had before.
  const stored = findCommunity(groups, named)?.group_id ?? named;
  return stored && stored !== item.target_group ? { target_group: stored } : {};
}
