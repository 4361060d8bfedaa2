import { useEffect, useEffectEvent, useRef } from 'react';
import { showShortToast } from '@/platform/dialogs/shortToast';
import { onHardwareBack } from '@/platform/screen/hardwareBack';

const SECOND_PRESS_MS = 2000;

type Props = { onBack: () => boolean };

/**
 * Handles the back button if no screen does. Mounted before the screens, because the newest listener is
 * asked first.
 */
export function AppTabBackHandler({ onBack }: Props) {
  const step = useEffectEvent(onBack);
  useEffect(() => onHardwareBack(() => step()), []);
  return null;
}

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
