import { createNoticeChannel } from '@/platform/notifications';

export const CHANNEL_ID = 'razude_default';

let isReady = false;

/** Makes the channel of everything but errors; a failure is left to the next call. */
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
    console.warn('[Push] No channel:', (error as Error).message);
  }
}
