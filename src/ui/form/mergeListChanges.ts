import { isDeepEqual } from '@/core/isDeepEqual';

/**
 * Lays `mine` over `theirs` for a list that is saved whole and whose entries have no ids: what was added
 * on either side stays, what either took away goes. An entry changed on both sides is there twice.
 */
export function mergeListChanges<T>(
  mine: readonly T[],
  bases: readonly (readonly T[])[],
  theirs: readonly T[],
): T[] {
  const isIn = (list: readonly T[], entry: T) => list.some((other) => isDeepEqual(other, entry));
  const kept = mine.filter(
    (entry) => isIn(theirs, entry) || !bases.every((base) => isIn(base, entry)),
  );
  const added = theirs.filter(
    (entry) => !isIn(mine, entry) && !bases.some((base) => isIn(base, entry)),
  );
  return [...kept, ...added];
}
