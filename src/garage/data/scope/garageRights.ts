import type { GarageItem } from '@/records/posts/garage';
import type { SharedGarageItem } from '@/records/posts/sharedGarage';
import type { GarageScope } from './garageScope';

const OPEN_STATUSES = ['pending', 'scheduled', 'failed'];

const adsAllowedIn = (scope: GarageScope) => scope.kind === 'personal' || scope.adsAllowed;

function hasTimer({ status, scheduled_at }: GarageItem): boolean {
  return status === 'scheduled' || (status === 'pending' && Boolean(scheduled_at));
}

/** Whether the user may change or delete the item; in one's own garage, always. */
export function garageItemEditable(
  scope: GarageScope,
  item: GarageItem,
  adsAllowed = adsAllowedIn(scope),
  publishAllowed = true,
): boolean {
  if (scope.kind === 'personal') return true;
  return (
    (item as Partial<SharedGarageItem>).can_edit === true &&
    (!item.is_ad || adsAllowed) &&
    (!hasTimer(item) || publishAllowed) &&
    OPEN_STATUSES.includes(item.status)
  );
}

/** Those of the selected items that may be changed, in the order they were selected. */
export function selectableGarageIds(
  scope: GarageScope,
  selected: Iterable<string>,
  items: GarageItem[],
  adsAllowed = adsAllowedIn(scope),
  publishAllowed = true,
): string[] {
  const editable = new Set(
    items
      .filter((item) => garageItemEditable(scope, item, adsAllowed, publishAllowed))
      .map(({ id }) => id),
  );
  return [...selected].filter((id) => editable.has(id));
}
