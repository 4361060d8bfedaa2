import { logFailure } from '@/core/errors/localLog';
import { createNoticeChannel } from '@/platform/notifications';

export const CHANNEL_ID = 'razude_default';

let isReady = false;

/** Creates the Android channel of all notices but errors. After a failure the next call tries again. */
export async function ensureChannel(): Promise<void> {
  if (isReady) return;
  try {
    await createNoticeChannel({
      id: CHANNEL_ID,
      name: 'Основные уведомления',
      vibrationPattern: [0, 250, 250, 250],
    });
    isReady = true;
  } catch (error) {
    logFailure('[Push] No channel:', error);
  }
}
