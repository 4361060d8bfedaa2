import { useDebouncedValue } from '@/ui/useDebouncedValue';

const FRAME_MS = 16;

/**
 * The value one frame later, so that what is touched answers first. Not React's `useDeferredValue`: its
 * renders may be broken off, and the list then looks for rows that are not there.
 */
export const useNextValue = <T extends string | object>(value: T) =>
  useDebouncedValue(value, FRAME_MS);
