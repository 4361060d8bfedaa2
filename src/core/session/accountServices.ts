import { AppState } from 'react-native';
import { clearPictures } from '@/platform/files/pictureCache';
import { clearNotices } from '@/platform/notifications';
import { finishUnregistration, registerPushToken, unregisterPushToken } from '../push/registration';
import { syncDeviceTimezone } from '../settings/timeZoneSync';
import { type AccountSession, isAccountSessionCurrent } from './accountSession';
import { cleanUp } from './cleanUp';
import { checkPendingSignOut } from './endServerSession';
import { onSignedIn, onSignedOut } from './signInEvents';
import { forgetUnsaved } from './unsavedKeys';

const HOUR_MS = 3_600_000;

/** What follows each sign-in and sign-out, called once at start, before the stored sign-in is restored. */
export function startAccountServices(): void {
  let signedIn: AccountSession | undefined;
  const syncTimezone = () => {
    if (signedIn && isAccountSessionCurrent(signedIn)) syncDeviceTimezone().catch(() => {});
  };
  // People travel with the app in memory.
  AppState.addEventListener('change', (state) => {
    if (state === 'active') syncTimezone();
  });

  void finishUnregistration(HOUR_MS);
  onSignedIn((session) => {
    if (!isAccountSessionCurrent(session)) return;
    signedIn = session;
    syncTimezone();
    void registerPushToken();
    void checkPendingSignOut(session);
  });
  onSignedOut(({ accessToken, isForced, keepsUnsaved }) => {
    void unregisterPushToken(accessToken).then(() => finishUnregistration(HOUR_MS));
    if (isForced) return;
    cleanUp('Notices on show', clearNotices());
    cleanUp('Copies of pictures', clearPictures());
    if (!keepsUnsaved) cleanUp('Unsaved work', forgetUnsaved(accessToken));
  });
}
