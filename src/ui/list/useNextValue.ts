import { useSettled } from '@/ui/useSettled';

const FRAME_MS = 16;

/**
 * The value one frame later, so that what is touched answers first. Not React's `useDeferredValue`: its
 * renders may be broken off, and the list then looks for rows that are not there.
 */
export const useNextValue = <T extends string | object>(value: T) => useSettled(value, FRAME_MS);
