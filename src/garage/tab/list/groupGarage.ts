import type { GarageItem } from '@/records/posts/garage';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import type { GarageTimerEntry } from './GarageListRow';
import { sortByTime } from './sortByTime';
import { sortGarageTimers } from './sortGarageTimers';
import { withoutManaged } from './withoutManaged';

const STORY_MISSED_MS = 2 * 24 * 60 * 60_000;

/** Its post is out without it, and for a while it can still be published by itself. */
const lacksStory = ({ story_error, updated_at }: GarageItem) =>
  Boolean(story_error) && Date.now() - Date.parse(updated_at) < STORY_MISSED_MS;

/** Which section of the list shows an item; none shows what went out without a remark. */
function garageGroupOf(item: GarageItem) {
  if (item.status === 'sent') return item.publish_warning || lacksStory(item) ? 'warned' : 'sent';
  if (item.status === 'failed') return 'failed';
  if (item.status === 'vk_managed') return 'scheduled';
  const isTimed = item.status === 'scheduled' || item.status === 'queued';
  return item.scheduled_at && isTimed ? 'scheduled' : 'pending';
}

/** The items of each section, in the section's order. */
export function groupGarage(items: GarageItem[]) {
  const groups = {
    failed: [] as GarageItem[],
    warned: [] as GarageItem[],
    pending: [] as GarageItem[],
    scheduled: [] as GarageItem[],
    sent: [] as GarageItem[],
  };
  for (const item of items) groups[garageGroupOf(item)].push(item);
  return {
    failedSorted: sortByTime(groups.failed, (item) => item.updated_at, -1),
    warnedSorted: sortByTime(groups.warned, (item) => item.updated_at, -1),
    pendingSorted: sortByTime(groups.pending, (item) => item.created_at, -1),
    scheduledItems: groups.scheduled,
    sentItems: groups.sent,
  };
}

/** Everything with a time, in its order; a post that an item stands for is left out. */
export function mergeTimers(
  scheduled: GarageItem[],
  postponed: QueuedVkPost[],
): GarageTimerEntry[] {
  return sortGarageTimers([
    ...scheduled.map((data) => ({ kind: 'local', data }) as const),
    ...withoutManaged(postponed, scheduled).map((data) => ({ kind: 'vk', data }) as const),
  ]);
}
