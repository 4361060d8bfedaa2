import { isDeepEqual } from '@/core/isDeepEqual';
import { mergeListChanges } from './mergeListChanges';

/**
 * Lays `mine` over `theirs`: what the user changed stays, all else is as the record has it now. `bases`
 * is what the changes were made on; after a save without a sure answer there are several of them.
 */
export type Merge<T> = (mine: T, bases: readonly T[], theirs: T) => T;

type ListOf<T> = { [Name in keyof T]: T[Name] extends readonly unknown[] ? Name : never }[keyof T];

/** Keeps the changed fields of a record, each as a whole; in its `lists`, the changed entries. */
export function mergeChanges<T extends object>(
  mine: T,
  bases: readonly T[],
  theirs: T,
  lists: readonly ListOf<T>[] = [],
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
