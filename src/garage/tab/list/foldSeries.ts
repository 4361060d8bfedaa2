/*
 * Folds garage posts that share a parent_id into series entries: a first pass counts them, a
 * second one groups them in the order of the input.
 */
import type { GarageTimerEntry } from './garageSections';

type SeriesEntry = Extract<GarageTimerEntry, { kind: 'series' }>;

/** Replaces the posts of each series by one row, where the earliest stood. Those of an expanded one follow it. */
export function foldSeries(
  entries: GarageTimerEntry[],
  expandedSeries: ReadonlySet<string>,
): GarageTimerEntry[] {
  const sizes = new Map<string, number>();
  for (const entry of entries) {
    const root = getRootId(entry);
    if (root) sizes.set(root, (sizes.get(root) ?? 0) + 1);
  }

  const seriesByRoot = new Map<string, SeriesEntry>();
  const folded: GarageTimerEntry[] = [];
  for (const entry of entries) {
    const rootId = getRootId(entry);
    // A series needs two posts in the list. With parents a, b, a the result is the series a and
    // then the plain post b.
    if (entry.kind !== 'local' || !rootId || (sizes.get(rootId) ?? 0) < 2) {
      folded.push(entry);
      continue;
    }
    let series = seriesByRoot.get(rootId);
    if (!series) {
      series = { kind: 'series', rootId, items: [], expanded: expandedSeries.has(rootId) };
      seriesByRoot.set(rootId, series);
      folded.push(series);
    }
    // The series already stands in the folded list, so later posts reach it through the same
    // object.
    series.items.push(entry.data);
  }
  if (seriesByRoot.size === 0) return entries;
  return folded.flatMap((entry) =>
    entry.kind === 'series' && entry.expanded
      ? [entry, ...entry.items.map((data) => ({ kind: 'local', data }) as const)]
      : entry,
  );
}

const getRootId = (entry: GarageTimerEntry) =>
  entry.kind === 'local' ? entry.data.parent_id : undefined;
