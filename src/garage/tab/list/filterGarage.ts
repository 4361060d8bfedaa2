import { isSameCommunity } from '@/core/community/communityIds';
import type { GarageEnv } from '@/garage/data/scope/garageEnv';
import { hasLostGroup } from '@/garage/data/scope/getPostGroupId';
import type { GarageItem } from '@/records/posts/garage';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { createTextSearch } from '@/text/createTextSearch';

/** The garage's own posts, and those in VK's queues: suggested by visitors, or scheduled at VK. */
export type GaragePosts = {
  items: GarageItem[];
  suggested: QueuedVkPost[];
  postponed: QueuedVkPost[];
};

export type GarageFilter = {
  env: Pick<GarageEnv, 'canEdit' | 'canSeePublished' | 'groups' | 'canChooseGroup'>;
  /** None: all communities. */
  groupId: string | null;
  activeGroupId: string | null;
  searchQuery: string;
  onlyAd: boolean;
};

/** Whether the item belongs to the chosen community; one that names none goes to the active one. */
export function matchesGarageScope(
  item: Pick<GarageItem, 'target_group'>,
  selectedGroupId: string | null,
  activeGroupId: string | null,
): boolean {
  return !selectedGroupId || isSameCommunity(item.target_group || activeGroupId, selectedGroupId);
}

/** Applies the chosen community, the search and the ads filter. VK's posts don't tell whether they are ads. */
export function filterGarage(posts: GaragePosts, filter: GarageFilter): GaragePosts {
  const { env, groupId, activeGroupId, onlyAd } = filter;
  const isFound = createTextSearch(filter.searchQuery);
  const isShown = (post: QueuedVkPost) =>
    (!groupId || isSameCommunity(post.group_id, groupId)) && isFound(post, post.text);
  return {
    items: posts.items.filter(
      (item) =>
        // A post whose community was disconnected belongs to none that can be chosen.
        (matchesGarageScope(item, groupId, activeGroupId) || hasLostGroup(item, env)) &&
        (!onlyAd || item.is_ad) &&
        isFound(item, item.post_text),
    ),
    suggested: posts.suggested.filter(isShown),
    postponed: posts.postponed.filter(isShown),
  };
}
