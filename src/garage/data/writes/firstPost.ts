import type { QueryClient } from '@tanstack/react-query';
import { createBus } from '@/core/events/createBus';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { textDigest } from '@/platform/textDigest';

/** The mark belongs to the account, not to the session: it outlives a sign-out without telling whose it is. */
export const firstPostKey = async (settingsId: string) =>
  `first_post_done:${await textDigest(settingsId)}`;

/** Fired whenever a mark may have been set. */
const marked = createBus<[]>();
export const onFirstPostMarked = marked.listen;

export function markFirstPostDone(settingsId: string): void {
  firstPostKey(settingsId)
    .then((key) => setDeviceItem(key, '1'))
    .catch((error: Error) => console.warn('firstPost: не удалось сохранить отметку', error.message))
    .then(marked.fire);
}

/** For code that knows no screen: the account is the one whose settings the cache holds. */
export function markFirstPostDoneFromCache(client: QueryClient | undefined): void {
  const id = client?.getQueryData<{ id?: string }>(['settings'])?.id;
  if (id) markFirstPostDone(id);
}

/** A mark that can't be read counts as set: the hint it holds back is not worth a mistake. */
export async function isFirstPostDone(settingsId: string): Promise<boolean> {
  try {
    return (await getDeviceItem(await firstPostKey(settingsId))) === '1';
  } catch (error) {
    console.warn('firstPost: не удалось прочитать отметку', (error as Error).message);
    return true;
  }
}
