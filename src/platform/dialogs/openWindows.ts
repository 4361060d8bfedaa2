import { useEffect, useEffectEvent } from 'react';

let windows: (() => void)[] = [];

/** Closes all modal windows and sheets, for a screen that opens below them. A sheet with unsaved input stays. */
export function closeWindows(): void {
  for (const close of windows.toReversed()) close();
}

/** Registers an open window. */
export function useOpenWindow(isOpen: boolean, onClose: () => void) {
  const close = useEffectEvent(onClose);
  useEffect(() => {
    if (!isOpen) return;
    const own = () => close();
    windows = [...windows, own];
    return () => {
      windows = windows.filter((other) => other !== own);
    };
  }, [isOpen]);
}
