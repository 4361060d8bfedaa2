import { useEffect, useEffectEvent } from 'react';
import { onHardwareBack } from '@/platform/screen/hardwareBack';
import { useBackHandlerActiveRef } from './BackHandlerScope';

/** Handles the back button while the screen is in front. Without `onBack` the press goes to the next listener. */
export function useBackPress(onBack: (() => void) | undefined) {
  const isActive = useBackHandlerActiveRef();
  const press = useEffectEvent(() => {
    if (!onBack || !isActive.current) return false;
    onBack();
    return true;
  });
  const isOn = onBack !== undefined;
  // The newest listener is asked first: a panel that opens later than its page closes before it.
  useEffect(() => (isOn ? onHardwareBack(() => press()) : undefined), [isOn]);
}
