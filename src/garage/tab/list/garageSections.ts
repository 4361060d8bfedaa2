import type { GarageItem } from '@/records/posts/garage';
import { hasKnownStatus } from '@/records/posts/garageStatus';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { serviceNow } from '@/records/serviceClock';
import type { GarageFilter, GaragePosts } from './filterGarage';
import { withoutManaged } from './withoutManaged';

/** In the order of the list. */
export const GARAGE_SECTIONS = [
  'failed',
  'warned',
  'suggested',
  'pending',
  'timer',
  'sent',
] as const;
export type GarageSectionId = (typeof GARAGE_SECTIONS)[number];

/** An entry of the section "С таймером": a garage post, a post scheduled at VK, or a series of garage posts. */
export type GarageTimerEntry =
  | { kind: 'local'; data: GarageItem }
  | { kind: 'vk'; data: QueuedVkPost }
  | { kind: 'series'; rootId: string; items: GarageItem[]; expanded: boolean };

/** The sorted contents of the sections. */
export type GarageSections = {
  failedSorted: GarageItem[];
  warnedSorted: GarageItem[];
  pendingSorted: GarageItem[];
  timerMerged: GarageTimerEntry[];
  /** The garage's own posts of `timerMerged`. */
  scheduledItems: GarageItem[];
  sentItems: GarageItem[];
};

export function garageSections(
  { items, postponed }: Pick<GaragePosts, 'items' | 'postponed'>,
  { env, onlyAd }: Pick<GarageFilter, 'env' | 'onlyAd'>,
): GarageSections {
  const bySection: Record<ReturnType<typeof getSection>, GarageItem[]> = {
    failed: [],
    warned: [],
    pending: [],
    timer: [],
    sent: [],
  };
  for (const item of items) bySection[getSection(item)].push(item);
  return {
    failedSorted: sortByTime(bySection.failed, (item) => item.updated_at, -1),
    warnedSorted: sortByTime(bySection.warned, (item) => item.updated_at, -1),
    pendingSorted: sortByTime(bySection.pending, (item) => item.created_at, -1),
    timerMerged: mergeTimers(bySection.timer, onlyAd ? [] : postponed),
    scheduledItems: bySection.timer,
    sentItems: env.canSeePublished ? bySection.sent : [],
  };
}

const STORY_MISSED_MS = 2 * 24 * 60 * 60_000;

/** The post was published without its story, which can still be published for two days. */
const lacksStory = ({ story_error, updated_at }: GarageItem) =>
  Boolean(story_error) && serviceNow() - Date.parse(updated_at) < STORY_MISSED_MS;

function getSection(item: GarageItem) {
  if (item.status === 'sent') return item.publish_warning || lacksStory(item) ? 'warned' : 'sent';
  if (item.status === 'failed') return 'failed';
  if (item.status === 'vk_managed') return 'timer';
  const isTimed = item.status === 'scheduled' || item.status === 'queued' || !hasKnownStatus(item);
  return item.scheduled_at && isTimed ? 'timer' : 'pending';
}

/** Merges scheduled posts of the garage and of VK, by time. */
function mergeTimers(timed: GarageItem[], postponed: QueuedVkPost[]): GarageTimerEntry[] {
  return sortGarageTimers([
    ...timed.map((data) => ({ kind: 'local', data }) as const),
    ...withoutManaged(postponed, timed).map((data) => ({ kind: 'vk', data }) as const),
  ]);
}

/** Earliest first; what has no time comes before everything else. */
export function sortGarageTimers(entries: GarageTimerEntry[]): GarageTimerEntry[] {
  return sortByTime(entries, (entry) => {
    if (entry.kind === 'vk') return entry.data.date;
    return entry.kind === 'local' ? entry.data.scheduled_at : entry.items[0]?.scheduled_at;
  });
}

/** Sorted by a time written as ISO text, earliest first; equal times keep their order. */
function sortByTime<T>(
  entries: readonly T[],
  getTime: (entry: T) => string | null | undefined,
  direction: 1 | -1 = 1,
): T[] {
  // Each time is parsed once: parsing in the comparator is most of the work for a long list.
  return entries
    .map((entry) => ({ entry, time: Date.parse(getTime(entry) ?? '') || 0 }))
    .sort((a, b) => direction * (a.time - b.time))
    .map(({ entry }) => entry);
}
