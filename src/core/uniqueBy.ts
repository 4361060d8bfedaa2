/**
 * Removes duplicates, keeping the first of each. Paged lists need it: an item that moved to the next page
 * between two loads is on both.
 */
export function uniqueBy<T>(items: readonly T[], getKey: (item: T) => string | number): T[] {
  const first = new Map<string | number, T>();
  for (const item of items) if (!first.has(getKey(item))) first.set(getKey(item), item);
  return [...first.values()];
}
