import { reloadAppAsync } from 'expo';
import { AppState } from 'react-native';
import { getDeviceTimezone } from './timeZone';

/**
 * Restarts the app when the phone's time zone changes. The JavaScript engine reads the time zone only at its
 * start, so posts would be scheduled for a wrong hour.
 */
export function restartInNewTimeZone() {
  const first = getDeviceTimezone();
  AppState.addEventListener('change', (state) => {
    const now = getDeviceTimezone();
    if (state === 'active' && first && now && now !== first) void reloadAppAsync();
  });
}
