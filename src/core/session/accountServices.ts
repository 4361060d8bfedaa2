import { registerPushToken, unregisterPushToken } from '../push/registration';
import { syncDeviceTimezone } from '../settings/timeZoneSync';
import { isAccountSessionCurrent } from './accountSession';
import { onSignedIn, onSignedOut } from './signInEvents';
import { forgetUnsaved } from './unsavedKeys';

/** What follows each sign-in and sign-out, called once at start, before the stored sign-in is restored. */
export function startAccountServices(): void {
  onSignedIn((session) => {
    if (!isAccountSessionCurrent(session)) return;
    syncDeviceTimezone().catch(() => {});
    void registerPushToken();
  });
  onSignedOut(({ accessToken, isForced }, session) => {
    void unregisterPushToken(accessToken, session);
    if (isForced) return;
    forgetUnsaved(accessToken).catch((error: Error) => {
      console.warn('Unsaved work not deleted:', error.message);
    });
  });
}
