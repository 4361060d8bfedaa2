import type { QueryClient } from '@tanstack/react-query';
import { logFailure } from '@/core/errors/localLog';
import { createEvent } from '@/core/events/createEvent';
import { SETTINGS_KEY } from '@/core/settings/storedSettings';
import { hashText } from '@/platform/hashText';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';

/** The mark survives a sign-out, so its key holds a hash: the device must not tell who was signed in. */
const firstPostKey = async (settingsId: string) => `first_post_done:${await hashText(settingsId)}`;

/** Fired whenever a mark may have been set. */
const marked = createEvent<[]>();
export const onFirstPostMarked = marked.listen;

export function markFirstPostDone(settingsId: string): void {
  firstPostKey(settingsId)
    .then((key) => setDeviceItem(key, '1'))
    .catch((error: Error) => logFailure('firstPost: не удалось сохранить отметку', error))
    .then(marked.fire);
}

/** Marks it for the account whose settings are cached. */
export function markFirstPostDoneFromCache(client: QueryClient | undefined): void {
  const id = client?.getQueryData<{ id?: string }>(SETTINGS_KEY)?.id;
  if (id) markFirstPostDone(id);
}

/** True also when the mark can't be read: rather no hint about the first post than a wrong one. */
export async function isFirstPostDone(settingsId: string): Promise<boolean> {
  try {
    return (await getDeviceItem(await firstPostKey(settingsId))) === '1';
  } catch (error) {
    logFailure('firstPost: не удалось прочитать отметку', error);
    return true;
  }
}
