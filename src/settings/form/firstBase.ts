/**
 * A bot or a button that the service hasn't stored yet has no version there to compare the user's changes with. It
 * carries the one that it was made from itself: under a symbol, which no comparison and no request sees.
 */
const FIRST_BASE = Symbol('first base');
type Made<T> = T & { [FIRST_BASE]?: T };

/** Begins a new bot or button with `offered`, so that a merge knows what the user has changed since. */
export const makeFrom = <T extends object>(offered: T): T => ({
  ...offered,
  [FIRST_BASE]: offered,
});

/** What a new bot or button was made from. */
export const getFirstBase = <T extends object>(made: T): T | undefined =>
  (made as Made<T>)[FIRST_BASE];

/** The same for a merge of two versions, if one of its `bases` doesn't have the bot or button yet. */
export const findFirstBase = <T extends object>(
  bases: readonly (T | null | undefined)[],
  mine: T,
  theirs: T,
): T | undefined =>
  bases.every(Boolean) ? undefined : (getFirstBase(mine) ?? getFirstBase(theirs));

/** Lets what was merged be compared with the same version by the next merge. */
export const keepFirstBase = <T extends object>(merged: T, base: T | undefined): T =>
  base ? { ...merged, [FIRST_BASE]: base } : merged;

/** For `JSON.stringify` and `JSON.parse`, so that edits on the phone keep it. */
export const writeFirstBase = (_key: string, value: unknown) => {
  const base = value && getFirstBase(value);
  return base ? { ...value, firstBase: base } : value;
};
export function readFirstBase(_key: string, value: { firstBase?: unknown } | null) {
  if (!value?.firstBase) return value;
  const { firstBase, ...made } = value;
  return { ...made, [FIRST_BASE]: firstBase };
}
