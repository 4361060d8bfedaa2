import { useEffect, useRef, useState } from 'react';

// A browser tells of the press only a moment after the finger has left.
const PRESS_MS = 80;

/**
 * The value as it was when the finger came down, until it has left: what a list shows must not move away
 * from under it. The handlers go to a view around the list.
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
