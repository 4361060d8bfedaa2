import { hashKey } from '@tanstack/react-query';

/**
 * Lays `mine` over `theirs`: what the user changed stays, all else is as the record has it now. `bases`
 * is what the changes were made on; after a save without a sure answer there are several of them.
 */
export type Merge<T> = (mine: T, bases: readonly T[], theirs: T) => T;

/** Whether two values read the same, whatever the order of their keys. */
export function isSame(a: unknown, b: unknown): boolean {
  return Object.is(a, b) || hashKey([a]) === hashKey([b]);
}

/** Keeps the changed fields of a record, each as a whole. */
export function keepChanges<T extends object>(mine: T, bases: readonly T[], theirs: T): T {
  const result = { ...theirs };
  for (const key of Object.keys({ ...theirs, ...mine }) as (keyof T)[]) {
    if (bases.some((base) => !isSame(mine[key], base[key]))) result[key] = mine[key];
  }
  return result;
}
