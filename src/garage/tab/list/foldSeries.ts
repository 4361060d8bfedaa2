import type { GarageTimerEntry } from './garageSections';

type SeriesEntry = Extract<GarageTimerEntry, { kind: 'series' }>;

/** Gathers the posts of one series under the row of its earliest; an open series is followed by them. */
export function foldSeries(
  entries: GarageTimerEntry[],
  expandedSeries: ReadonlySet<string>,
): GarageTimerEntry[] {
  const sizes = new Map<string, number>();
  for (const entry of entries) {
    const root = rootOf(entry);
    if (root) sizes.set(root, (sizes.get(root) ?? 0) + 1);
  }

  const seriesOf = new Map<string, SeriesEntry>();
  const folded: GarageTimerEntry[] = [];
  for (const entry of entries) {
    const rootId = rootOf(entry);
    if (entry.kind !== 'local' || !rootId || (sizes.get(rootId) ?? 0) < 2) {
      folded.push(entry);
      continue;
    }
    let series = seriesOf.get(rootId);
    if (!series) {
      series = { kind: 'series', rootId, items: [], expanded: expandedSeries.has(rootId) };
      seriesOf.set(rootId, series);
      folded.push(series);
    }
    series.items.push(entry.data);
  }
  if (seriesOf.size === 0) return entries;
  return folded.flatMap((entry) =>
    entry.kind === 'series' && entry.expanded
      ? [entry, ...entry.items.map((data) => ({ kind: 'local', data }) as const)]
      : entry,
  );
}

const rootOf = (entry: GarageTimerEntry) =>
  entry.kind === 'local' ? entry.data.parent_id : undefined;
