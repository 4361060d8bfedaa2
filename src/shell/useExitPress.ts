import { useRef } from 'react';
import { showShortToast } from '@/platform/dialogs/shortToast';

const SECOND_PRESS_MS = 2000;

/** The last step of the back button: true for a first press, false for the second, which leaves the app. */
export function useExitPress() {
  const lastPress = useRef(Number.NEGATIVE_INFINITY);
  return () => {
    const now = Date.now();
    if (now - lastPress.current < SECOND_PRESS_MS) return false;
    lastPress.current = now;
    showShortToast('Нажмите ещё раз для выхода');
    return true;
  };
}
