import { accountStorageKey } from '@/core/session/accountSession';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { runSerially } from '@/platform/store/runSerially';

/**
 * Ids (without spaces) of the requests whose outcome is unknown. They are stored on the device for each
 * account, so that after the app was killed its next start can verify them.
 */
export function createUnconfirmedRequests(name: string) {
  const change = (next: (ids: string[]) => string[]) => {
    const key = accountStorageKey(name);
    return runSerially(key, async () => {
      const stored = (await getDeviceItem(key).catch(() => null))?.split(' ').filter(Boolean) ?? [];
      const ids = next(stored);
      if (ids !== stored) await setDeviceItem(key, ids.join(' ')).catch(() => {});
      return stored;
    });
  };
  const without = (ids: string[], id: string) => ids.filter((each) => each !== id);
  return {
    read: () => change((ids) => ids),
    /** Resolves with true when the same request was unconfirmed already. */
    add: async (id: string) => (await change((ids) => [...without(ids, id), id])).includes(id),
    remove: (id: string) => change((ids) => without(ids, id)),
  };
}
