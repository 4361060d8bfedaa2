import { isAccountSessionCurrent } from './accountSession';
import { onSignedIn } from './signInEvents';
import { syncDeviceTimezone } from './timeZoneSync';

/** What follows each sign-in, called once at start, before the stored sign-in is restored. */
export function startAccountServices(): void {
  onSignedIn((session) => {
    if (isAccountSessionCurrent(session)) syncDeviceTimezone().catch(() => {});
  });
}
