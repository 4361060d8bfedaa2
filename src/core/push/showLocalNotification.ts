import { logFailure } from '@/core/errors/localLog';
import { showNotice } from '@/platform/notifications';
import { captureAccountSession, isAccountSessionCurrent } from '../session/accountSession';
import { CHANNEL_ID, ensureChannel } from './notificationChannel';

/**
 * Shows a notice without the service; a tap on it works like one on a push. `isWanted` is asked again right
 * before it appears, and a sign-out cancels it too.
 */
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
    (error: Error) => logFailure('[Push] Notice not shown:', error),
  );
}
