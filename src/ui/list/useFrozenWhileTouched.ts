import { useEffect, useRef, useState } from 'react';

// A browser fires the click shortly after the finger has left.
const PRESS_MS = 80;

/**
 * Freezes a list's data while a finger touches the list, so that no refetch moves the row under it. The handlers
 * belong on a view around the list.
 */
export function useFrozenWhileTouched<T>(value: T) {
  const [isTouched, setIsTouched] = useState(false);
  const [held, setHeld] = useState(value);
  if (!isTouched && held !== value) setHeld(value);

  const leaving = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(leaving.current), []);
  const touch = () => {
    clearTimeout(leaving.current);
    setIsTouched(true);
  };
  const leave = () => {
    clearTimeout(leaving.current);
    leaving.current = setTimeout(() => setIsTouched(false), PRESS_MS);
  };
  return {
    held: isTouched ? held : value,
    handlers: { onTouchStart: touch, onTouchEnd: leave, onTouchCancel: leave },
  };
}
