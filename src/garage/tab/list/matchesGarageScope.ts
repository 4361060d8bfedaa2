import type { GarageScope } from '@/garage/data/garageScope';
import type { GarageItem } from '@/records/garage';

/** Whether the chosen group holds the item; a personal item without a group belongs to the active one. */
export function matchesGarageScope(
  scope: GarageScope,
  item: Pick<GarageItem, 'target_group'>,
  selectedGroupId: string | null,
  activeGroupId: string | null,
): boolean {
  if (scope.kind === 'shared') return true;
  const targets = item.target_group ? [item.target_group] : [];
  return matchesPersonalGarageGroup(targets, selectedGroupId, activeGroupId);
}

export function matchesPersonalGarageGroup(
  targets: string[],
  selectedGroupId: string | null,
  activeGroupId: string | null,
): boolean {
  if (!selectedGroupId) return true;
  if (targets.length === 0) return selectedGroupId === activeGroupId;
  return targets.includes(selectedGroupId);
}
