import { clearNotices } from '@/platform/notifications';
import { clearPictures } from '@/platform/pictureCache';
import { registerPushToken, unregisterPushToken } from '../push/registration';
import { syncDeviceTimezone } from '../settings/timeZoneSync';
import { isAccountSessionCurrent } from './accountSession';
import { settleEnd } from './endSignIn';
import { onSignedIn, onSignedOut } from './signInEvents';
import { forgetUnsaved } from './unsavedKeys';

/** What follows each sign-in and sign-out, called once at start, before the stored sign-in is restored. */
export function startAccountServices(): void {
  onSignedIn((session) => {
    if (!isAccountSessionCurrent(session)) return;
    syncDeviceTimezone().catch(() => {});
    void registerPushToken();
    void settleEnd(session);
  });
  onSignedOut(({ accessToken, isForced, keepsUnsaved }, session) => {
    void unregisterPushToken(accessToken, session);
    if (isForced) return;
    const told = (what: string) => (error: Error) => console.warn(`${what}:`, error.message);
    clearNotices().catch(told('Notices not cleared'));
    clearPictures().catch(told('Pictures not cleared'));
    if (!keepsUnsaved) forgetUnsaved(accessToken).catch(told('Unsaved work not deleted'));
  });
}
