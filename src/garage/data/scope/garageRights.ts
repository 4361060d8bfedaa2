import type { GarageItem } from '@/records/posts/garage';
import { hasKnownStatus } from '@/records/posts/garageStatus';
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

/** Those of the selected items that may be deleted together, in the order they were selected. */
export function selectableGarageIds(
  selected: Iterable<string>,
  items: GarageItem[],
  canEdit: (item: GarageItem) => boolean,
): string[] {
  const editable = new Set(
    items.filter((item) => canEdit(item) && hasKnownStatus(item)).map(({ id }) => id),
  );
  return [...selected].filter((id) => editable.has(id));
}

/** What users may do in a garage, besides editing its posts. */
export type GarageRights = {
  /** Choose the community of a post. */
  canChooseGroup: boolean;
  /** Publish a draft at once, or create a series of it. Without this right the composer only saves it. */
  canPublishDrafts: boolean;
  /** Publish a series whose posts replace one another on the wall. */
  canReplacePrevious: boolean;
  /** How many posts a series may have. */
  maxSeries: number;
  /** Rewrite the line that names the source of a post. */
  canEditSource: boolean;
  /** See how many people a post will reach. */
  canForecastReach: boolean;
  /** See the posts that visitors suggest, and change those that are scheduled at VK. */
  canManageVkQueues: boolean;
  /** See the posts that were published without a problem, which are not listed otherwise. */
  canSeePublished: boolean;
  /** Delete for good what is in the trash. */
  canPurgeTrash: boolean;
  /** Restore a record while another one is being restored. */
  canRestoreSeveral: boolean;
  /** Put variables into texts. The service fills in the values of the garage's owner. */
  canUseVariables: boolean;
  /** Connect VK and the AI, so that hints may lead to the settings. */
  canSetUp: boolean;
};

/** Why an editor can't choose a time. */
export const NO_SCHEDULING_TEXT =
  'У владельца не работает связь с ВКонтакте, поэтому назначить время сейчас нельзя. Напишите ему.';

/** In one's own garage. */
export const ownerRights: GarageRights = {
  canChooseGroup: true,
  canPublishDrafts: true,
  canReplacePrevious: true,
  maxSeries: Number.POSITIVE_INFINITY,
  canEditSource: true,
  canForecastReach: true,
  canManageVkQueues: true,
  canSeePublished: false,
  canPurgeTrash: true,
  canRestoreSeveral: true,
  canUseVariables: true,
  canSetUp: true,
};

/** In the garage of a team, as one of its editors. */
export const editorRights: GarageRights = {
  canChooseGroup: false,
  canPublishDrafts: false,
  canReplacePrevious: false,
  maxSeries: 30,
  canEditSource: false,
  canForecastReach: false,
  canManageVkQueues: false,
  canSeePublished: true,
  canPurgeTrash: false,
  canRestoreSeveral: false,
  canUseVariables: false,
  canSetUp: false,
};
