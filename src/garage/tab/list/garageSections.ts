import type { GarageItem } from '@/records/posts/garage';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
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

/** What has a time: a post of the garage, one that VK itself will publish, or a series made of the former. */
export type GarageTimerEntry =
  | { kind: 'local'; data: GarageItem }
  | { kind: 'vk'; data: QueuedVkPost }
  | { kind: 'series'; rootId: string; items: GarageItem[]; expanded: boolean };

/** What the sections of the list hold, each in its order. */
export type GarageSections = {
  failedSorted: GarageItem[];
  warnedSorted: GarageItem[];
  pendingSorted: GarageItem[];
  timerMerged: GarageTimerEntry[];
  /** The garage's own part of `timerMerged`. */
  scheduledItems: GarageItem[];
  sentItems: GarageItem[];
};

export function garageSections(
  { items, postponed }: Pick<GaragePosts, 'items' | 'postponed'>,
  { scope, onlyAd }: Pick<GarageFilter, 'scope' | 'onlyAd'>,
): GarageSections {
  const held: Record<ReturnType<typeof sectionOf>, GarageItem[]> = {
    failed: [],
    warned: [],
    pending: [],
    timer: [],
    sent: [],
  };
  for (const item of items) held[sectionOf(item)].push(item);
  return {
    failedSorted: sortByTime(held.failed, (item) => item.updated_at, -1),
    warnedSorted: sortByTime(held.warned, (item) => item.updated_at, -1),
    pendingSorted: sortByTime(held.pending, (item) => item.created_at, -1),
    timerMerged: mergeTimers(held.timer, onlyAd ? [] : postponed),
    scheduledItems: held.timer,
    // What left one's own garage without a remark is seen on the wall.
    sentItems: scope.kind === 'shared' ? held.sent : [],
  };
}

const STORY_MISSED_MS = 2 * 24 * 60 * 60_000;

/** Its post is out without it, and for a while it can still be published by itself. */
const lacksStory = ({ story_error, updated_at }: GarageItem) =>
  Boolean(story_error) && Date.now() - Date.parse(updated_at) < STORY_MISSED_MS;

function sectionOf(item: GarageItem) {
  if (item.status === 'sent') return item.publish_warning || lacksStory(item) ? 'warned' : 'sent';
  if (item.status === 'failed') return 'failed';
  if (item.status === 'vk_managed') return 'timer';
  const isTimed = item.status === 'scheduled' || item.status === 'queued';
  return item.scheduled_at && isTimed ? 'timer' : 'pending';
}

/** Everything with a time, in its order; a post that an item stands for is left out. */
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
  timeOf: (entry: T) => string | null | undefined,
  direction: 1 | -1 = 1,
): T[] {
  // Each time is read once: reading it at every comparison is most of the work of a long list.
  return entries
    .map((entry) => ({ entry, time: Date.parse(timeOf(entry) ?? '') || 0 }))
    .sort((a, b) => direction * (a.time - b.time))
    .map(({ entry }) => entry);
}
