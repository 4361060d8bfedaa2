import { showNotice } from '@/platform/notifications';
import { captureAccountSession, isAccountSessionCurrent } from '../session/accountSession';
import { CHANNEL_ID, ensureChannel } from './ownChannel';

/** Shows a notice at once, unless the account is left or it is no longer wanted; a tap on it works like one on a push. */
export async function showLocalNotification(
  title: string,
  body: string,
  data: Record<string, unknown>,
  isWanted: () => boolean = () => true,
): Promise<void> {
  const session = captureAccountSession();
  const isStillWanted = () => isAccountSessionCurrent(session) && isWanted();
  if (!isStillWanted()) return;
  await ensureChannel();
  if (!isStillWanted()) return;
  await showNotice({ title, body, data, sound: 'default', channelId: CHANNEL_ID }).catch(
    (error: Error) => console.warn('[Push] Notice not shown:', error.message),
  );
}
