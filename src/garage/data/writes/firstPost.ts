import type { QueryClient } from '@tanstack/react-query';
import { setDeviceItem } from '@/platform/deviceStore';
import { textDigest } from '@/platform/textDigest';

/** The mark belongs to the account, not to the session: it outlives a sign-out without telling whose it is. */
export const firstPostKey = async (settingsId: string) =>
  `first_post_done:${await textDigest(settingsId)}`;

export function markFirstPostDone(settingsId: string): void {
  firstPostKey(settingsId)
    .then((key) => setDeviceItem(key, '1'))
    .catch((error: Error) =>
      console.warn('firstPost: не удалось сохранить отметку', error.message),
    );
}

/** For code that knows no screen: the account is the one whose settings the cache holds. */
export function markFirstPostDoneFromCache(client: QueryClient | undefined): void {
  const id = client?.getQueryData<{ id?: string }>(['settings'])?.id;
  if (id) markFirstPostDone(id);
}
