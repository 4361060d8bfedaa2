import { useEffect, useRef } from 'react';

/** A ref that is true while the component is mounted, to check after a request or an answer. */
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
