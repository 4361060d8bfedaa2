import { useEffect, useEffectEvent } from 'react';
import { onHardwareBack } from '@/platform/screen/hardwareBack';
import { useBackHandlerActiveRef } from './BackHandlerScope';

/** Answers the back button while the calling screen is the one in use; without `onBack` it lets the press pass. */
export function useBackPress(onBack: (() => void) | undefined) {
  const isActive = useBackHandlerActiveRef();
  const press = useEffectEvent(() => {
    if (!onBack || !isActive.current) return false;
    onBack();
    return true;
  });
  useEffect(() => onHardwareBack(() => press()), []);
}
