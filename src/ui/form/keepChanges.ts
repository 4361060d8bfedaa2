import { isSame } from '@/core/isSame';

/**
 * Lays `mine` over `theirs`: what the user changed stays, all else is as the record has it now. `bases`
 * is what the changes were made on; after a save without a sure answer there are several of them.
 */
export type Merge<T> = (mine: T, bases: readonly T[], theirs: T) => T;

/** Keeps the changed fields of a record, each as a whole. */
export function keepChanges<T extends object>(mine: T, bases: readonly T[], theirs: T): T {
  const result = { ...theirs };
  for (const key of Object.keys({ ...theirs, ...mine }) as (keyof T)[]) {
    if (bases.some((base) => !isSame(mine[key], base[key]))) result[key] = mine[key];
  }
  return result;
}
