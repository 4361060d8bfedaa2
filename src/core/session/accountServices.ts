import { AppState } from 'react-native';
import { clearPictures } from '@/platform/files/pictureCache';
import { clearNotices } from '@/platform/notifications';
import { finishUnregistration, registerPushToken, unregisterPushToken } from '../push/registration';
import { syncDeviceTimezone } from '../settings/timeZoneSync';
import { type AccountSession, isAccountSessionCurrent } from './accountSession';
import { cleanUp } from './cleanUp';
import { deleteDrafts } from './draftKeys';
import { checkPendingSignOut } from './endServerSession';
import { onSignedIn, onSignedOut } from './signInEvents';

const HOUR_MS = 3_600_000;

/**
 * Registers what follows each sign-in and sign-out, such as pushes and the deletion of the account's data. Called
 * once at the start, before the stored sign-in is restored.
 */
export function startAccountServices(): void {
  let signedIn: AccountSession | undefined;
  const syncTimezone = () => {
    if (signedIn && isAccountSessionCurrent(signedIn)) syncDeviceTimezone().catch(() => {});
  };
  // The user may change the time zone while the app stays open.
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
  onSignedOut(({ accessToken, isForced, keepsDrafts }) => {
    void unregisterPushToken(accessToken).then(() => finishUnregistration(HOUR_MS));
    if (isForced) return;
    cleanUp('Notices', clearNotices());
    cleanUp('Cached pictures', clearPictures());
    if (!keepsDrafts) cleanUp('Unsaved work', deleteDrafts(accessToken));
  });
}
