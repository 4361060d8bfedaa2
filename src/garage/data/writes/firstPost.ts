import type { QueryClient } from '@tanstack/react-query';
import { setDeviceItem } from '@/platform/deviceStore';

/** Keyed by the settings record, not by the session: the mark belongs to the account and outlives a sign-out. */
export function markFirstPostDone(settingsId: string): void {
  setDeviceItem(`first_post_done:${settingsId}`, '1').catch((error: Error) =>
    console.warn('firstPost: не удалось сохранить отметку', error.message),
  );
}

/** For code that knows no screen: the account is the one whose settings the cache holds. */
export function markFirstPostDoneFromCache(client: QueryClient | undefined): void {
  const id = client?.getQueryData<{ id?: string }>(['settings'])?.id;
  if (id) markFirstPostDone(id);
}
