import type { GarageScope } from '@/garage/data/scope/garageScope';
import type { GarageItem } from '@/records/posts/garage';

/** Whether the chosen group holds the item; a personal item without a group belongs to the active one. */
export function matchesGarageScope(
  scope: GarageScope,
  item: Pick<GarageItem, 'target_group'>,
  selectedGroupId: string | null,
  activeGroupId: string | null,
): boolean {
  if (scope.kind === 'shared') return true;
  return !selectedGroupId || (item.target_group || activeGroupId) === selectedGroupId;
}
