import { isSameCommunity } from '@/core/community/communityIds';
import type { GarageEnv } from '@/garage/data/scope/garageEnv';
import { hasLostGroup } from '@/garage/data/scope/getPostGroupId';
import type { GarageItem } from '@/records/posts/garage';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { foldForSearch } from '@/ui/format/foldForSearch';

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

// Cache for the search: records are never mutated, so each text is folded once, not with every key press.
const foldedTexts = new WeakMap<object, string>();

function holdsText(record: object, text: string | null | undefined, query: string): boolean {
  if (!text) return false;
  let folded = foldedTexts.get(record);
  if (folded === undefined) {
    folded = foldForSearch(text);
    foldedTexts.set(record, folded);
  }
  return folded.includes(query);
}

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
  const query = foldForSearch(filter.searchQuery.trim());
  const isShown = (post: QueuedVkPost) =>
    (!groupId || isSameCommunity(post.group_id, groupId)) &&
    (!query || holdsText(post, post.text, query));
  return {
    items: posts.items.filter(
      (item) =>
        // A post whose community was disconnected belongs to none that can be chosen.
        (matchesGarageScope(item, groupId, activeGroupId) || hasLostGroup(item, env)) &&
        (!onlyAd || item.is_ad) &&
        (!query || holdsText(item, item.post_text, query)),
    ),
    suggested: posts.suggested.filter(isShown),
    postponed: posts.postponed.filter(isShown),
  };
}
