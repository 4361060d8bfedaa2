import { useEffect, useRef } from 'react';

/** Holds true while the screen is mounted: what comes late asks it first. */
export function useMounted() {
  const isMounted = useRef(false);
  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
    };
  }, []);
  return isMounted;
}
