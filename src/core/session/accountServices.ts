import { clearPictures } from '@/platform/files/pictureCache';
import { clearNotices } from '@/platform/notifications';
import { firstScreenShown } from '@/platform/screen/splash';
import { deleteDeviceItem, getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { finishUnregistration, registerPushToken, unregisterPushToken } from '../push/registration';
import { accountIdentity } from './accountIdentity';
import { isAccountSessionCurrent } from './accountSession';
import { cleanUp } from './cleanUp';
import { deleteDrafts } from './draftKeys';
import { checkPendingSignOut } from './endServerSession';
import { onSignedIn, onSignedOut } from './signInEvents';
import { useAuth } from './useAuth';

const HOUR_MS = 3_600_000;

/** Names the account whose notices and cached pictures have stayed, because the service has ended its session. */
const keptKey = 'notices_kept_for';

/** Only the same account may find them again. */
async function clearForAnotherAccount(): Promise<void> {
  const account = accountIdentity(useAuth.getState().accessToken);
  const former = await getDeviceItem(keptKey);
  if (former === null) return;
  if (former !== account) await Promise.all([clearNotices(), clearPictures()]);
  await deleteDeviceItem(keptKey);
}

/**
 * Registers what follows each sign-in and sign-out, such as pushes and the deletion of the account's data. Called
 * once at the start, before the stored sign-in is restored.
 */
export function startAccountServices(): void {
  // Not earlier: its retries end with the account session, and restoring the stored sign-in begins a new one.
  const stopWaiting = useAuth.subscribe(({ isLoading }) => {
    if (isLoading) return;
    stopWaiting();
    void finishUnregistration(HOUR_MS);
  });
  onSignedIn(async (session) => {
    cleanUp('What a former account has left', clearForAnotherAccount());
    await firstScreenShown;
    if (!isAccountSessionCurrent(session)) return;
    void registerPushToken();
    void checkPendingSignOut(session);
  });
  onSignedOut(({ accessToken, isForced, keepsDrafts }) => {
    void unregisterPushToken(accessToken).then(() => finishUnregistration(HOUR_MS));
    if (isForced) {
      const account = accountIdentity(accessToken) ?? '';
      cleanUp('Notices for another account', setDeviceItem(keptKey, account));
      return;
    }
    cleanUp('Notices', clearNotices());
    cleanUp('Cached pictures', clearPictures());
    if (!keepsDrafts) cleanUp('Unsaved work', deleteDrafts(accessToken));
  });
}
