import { isDeepEqual } from '@/core/isDeepEqual';

/**
 * A three-way merge: what the user has changed comes from `mine`, all else from `theirs`, the current record. `bases`
 * are the versions that `mine` is based on: several after a save whose outcome is unknown.
 */
export type Merge<T> = (mine: T, bases: readonly T[], theirs: T) => T;

type ListKeys<T> = {
  [Name in keyof T]: T[Name] extends readonly unknown[] ? Name : never;
}[keyof T];

/** Merges a record field by field, and its `lists` entry by entry. */
export function mergeChanges<T extends object>(
  mine: T,
  bases: readonly T[],
  theirs: T,
  lists: readonly ListKeys<T>[] = [],
): T {
  const result = { ...theirs };
  for (const key of Object.keys({ ...theirs, ...mine }) as (keyof T)[]) {
    if (bases.some((base) => !isDeepEqual(mine[key], base[key]))) result[key] = mine[key];
  }
  for (const name of lists) {
    const entries = (record: T) => record[name] as readonly unknown[];
    const merged = mergeListChanges(entries(mine), bases.map(entries), entries(theirs));
    result[name] = merged as T[typeof name];
  }
  return result;
}

/**
 * Merges a record with a `list` of what is chosen, where an empty one means something else, such as all: then entry by
 * entry would change its meaning, so it is merged as one value.
 */
export function mergeChosen<T extends object>(
  mine: T,
  bases: readonly T[],
  theirs: T,
  list: ListKeys<T>,
): T {
  const merged = mergeChanges(mine, bases, theirs, [list]);
  const isEmpty = (record: T) => (record[list] as readonly unknown[]).length === 0;
  return [mine, theirs, merged].some(isEmpty) ? mergeChanges(mine, bases, theirs) : merged;
}

/**
 * Merges a list whose entries have no ids. Entries that one side has added stay, those that one side has removed go.
 * An entry that both sides have changed appears twice.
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
