import type { GarageItem } from '@/records/posts/garage';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import type { GarageFilter, GaragePosts } from './filterGarage';
import { withoutManaged } from './withoutManaged';

/** What has a time: a post of the garage, or one that VK itself will publish. */
export type TimerEntry = { kind: 'local'; data: GarageItem } | { kind: 'vk'; data: QueuedVkPost };

/** What each section of the list holds, in the section's order. */
export type GarageSections = {
  failed: GarageItem[];
  warned: GarageItem[];
  suggested: QueuedVkPost[];
  pending: GarageItem[];
  timer: TimerEntry[];
  sent: GarageItem[];
};

export type GarageSectionId = keyof GarageSections;

export function garageSections(
  { items, suggested, postponed }: GaragePosts,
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
    failed: sortByTime(held.failed, (item) => item.updated_at, -1),
    warned: sortByTime(held.warned, (item) => item.updated_at, -1),
    suggested: onlyAd ? [] : suggested,
    pending: sortByTime(held.pending, (item) => item.created_at, -1),
    timer: mergeTimers(held.timer, onlyAd ? [] : postponed),
    // What left one's own garage without a remark is seen on the wall.
    sent: scope.kind === 'shared' ? held.sent : [],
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

/** Earliest first, what has no time before everything else; a post that an item stands for is left out. */
function mergeTimers(timed: GarageItem[], postponed: QueuedVkPost[]): TimerEntry[] {
  const entries = [
    ...timed.map((data) => ({ kind: 'local', data }) as const),
    ...withoutManaged(postponed, timed).map((data) => ({ kind: 'vk', data }) as const),
  ];
  return sortByTime(entries, ({ kind, data }) => (kind === 'vk' ? data.date : data.scheduled_at));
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
