import { useEffect } from 'react';
import { AppState } from 'react-native';
import { beforeForcedSignOut } from '@/core/session/signInEvents';

/** Brings the device's copy up to date when the app may end, and before the service ends the sign-in. */
export function useLastWrite(secure: () => Promise<void>): void {
  useEffect(() => {
    const leaving = AppState.addEventListener('change', () => void secure());
    const stop = beforeForcedSignOut(secure);
    return () => {
      leaving.remove();
      stop();
    };
  }, [secure]);
}
