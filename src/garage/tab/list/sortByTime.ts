/** Sorted by a time written as ISO text, earliest first; equal times keep their order. */
export function sortByTime<T>(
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
