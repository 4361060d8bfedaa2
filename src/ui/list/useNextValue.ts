import { useDebouncedValue } from '@/ui/useDebouncedValue';

const FRAME_MS = 16;

/**
 * The value one frame later, so that the pressed control is rendered before a long list. Not React's
 * `useDeferredValue`, whose renders can be interrupted: then FlashList looks for rows that don't exist.
 */
export const useNextValue = <T extends string | object>(value: T) =>
  useDebouncedValue(value, FRAME_MS);
