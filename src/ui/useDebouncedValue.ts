import { useEffect, useState } from 'react';

/** Debounces a value, for requests that follow the user's typing. */
export function useDebouncedValue<T extends string | object>(value: T, delayMs: number): T {
  const [debounced, setDebounced] = useState(value);
  useEffect(() => {
    const timer = setTimeout(() => setDebounced(value), delayMs);
    return () => clearTimeout(timer);
  }, [value, delayMs]);
  return debounced;
}
