import type { QueryClient } from '@tanstack/react-query';
import { getLatestSettings } from '@/core/settings/settings';
import { createGarageApi } from '@/garage/data/api/createGarageApi';
import { findInGarage } from '@/garage/data/findInGarage';
import { refetchNewPosts } from '@/garage/data/garageList';
import { PERSONAL_SCOPE, trashKey } from '@/garage/data/scope/garageScope';
import type { GarageItem } from '@/records/posts/garage';

/**
 * Removes the garage's records of pinned posts that a new one has replaced. They would stay there as "deleted at VK",
 * though nobody misses them. `renewed`: the text of a pin that the server has renewed. The garage knows only the post
 * that it began with.
 */
export async function removePinRecords(
  cache: QueryClient,
  ownerId: number,
  ids: number[],
  renewed?: string | null,
) {
  const api = createGarageApi();
  const postIds = ids.map((id) => `${ownerId}_${id}`);
  const isReplaced = ({ vk_post_id }: GarageItem) => postIds.includes(vk_post_id ?? '');
  const isRenewed = ({ vk_post_id, status, post_text }: GarageItem) =>
    Boolean(renewed) &&
    status === 'deleted_from_vk' &&
    post_text === renewed &&
    vk_post_id?.startsWith(`${ownerId}_`);
  const records: GarageItem[] = [];
  /** Only one: older posts can have had the same text. */
  let begun: GarageItem | undefined;
  await findInGarage(api, (items) => {
    records.push(...items.filter(isReplaced));
    begun ??= items.find((item) => isRenewed(item) && !isReplaced(item));
    return (records.length >= ids.length && (begun || !renewed)) || undefined;
  });
  if (begun) records.push(begun);
  const { trash_enabled } = await getLatestSettings(cache);
  for (const { id, edit_rev, schedule_text } of records) {
    // The other posts of a series would go with its first one.
    if (!schedule_text) await api.remove(id, edit_rev, !trash_enabled);
  }
  if (records.length === 0) return;
  refetchNewPosts(cache);
  void cache.invalidateQueries({ queryKey: trashKey(PERSONAL_SCOPE) });
}
