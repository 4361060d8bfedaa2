import { reloadAppAsync } from 'expo';
import { AppState } from 'react-native';
import { getDeviceTimezone } from './timeZone';

/**
 * The phone's engine counts in the time zone that it was started in for as long as it runs. After a journey
 * posts would be planned hours off, so the app starts anew.
 */
export function restartInNewTimeZone() {
  const first = getDeviceTimezone();
  AppState.addEventListener('change', (state) => {
    const now = getDeviceTimezone();
    if (state === 'active' && first && now && now !== first) void reloadAppAsync();
  });
}
