import type { GarageScope } from '@/garage/data/scope/garageScope';
import type { GarageItem } from '@/records/posts/garage';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { matchesGarageScope } from './matchesGarageScope';

export type GarageFilter = {
  scope: GarageScope;
  /** None: all personal communities. */
  groupId: string | null;
  activeGroupId: string | null;
  searchQuery: string;
  onlyAd: boolean;
};

// Records are never changed in place, so a text put into lower case once serves every key press.
const lowered = new WeakMap<object, string>();

function holdsText(record: object, text: string | null | undefined, query: string): boolean {
  if (!text) return false;
  let lower = lowered.get(record);
  if (lower === undefined) {
    lower = text.toLowerCase();
    lowered.set(record, lower);
  }
  return lower.includes(query);
}

export function filterItems(items: GarageItem[], filter: GarageFilter): GarageItem[] {
  const { scope, groupId, activeGroupId, onlyAd } = filter;
  const query = filter.searchQuery.trim().toLowerCase();
  return items.filter(
    (item) =>
      matchesGarageScope(scope, item, groupId, activeGroupId) &&
      (!onlyAd || item.is_ad) &&
      (!query || holdsText(item, item.post_text, query)),
  );
}

/** VK's queues: a team's holds one community only; advertisements are not told apart here. */
export function filterVkPosts(posts: QueuedVkPost[], filter: GarageFilter): QueuedVkPost[] {
  const groupId = filter.scope.kind === 'shared' ? null : filter.groupId;
  const query = filter.searchQuery.trim().toLowerCase();
  return posts.filter(
    (post) =>
      (!groupId || post.group_id === groupId) && (!query || holdsText(post, post.text, query)),
  );
}
