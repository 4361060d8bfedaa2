import { useEffect, useState } from 'react';

const FRAME_MS = 16;

/**
 * The value one frame later, so that what is touched answers first. Not React's `useDeferredValue`: its
 * renders may be broken off, and the list then looks for rows that are not there.
 */
export function useNextValue<T extends string | object>(value: T): T {
  const [held, setHeld] = useState(value);
  useEffect(() => {
    const timer = setTimeout(() => setHeld(value), FRAME_MS);
    return () => clearTimeout(timer);
  }, [value]);
  return held;
}
