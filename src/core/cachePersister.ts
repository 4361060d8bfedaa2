import type { PersistedClient, Persister } from '@tanstack/react-query-persist-client';
import { setSecureItem } from '@/platform/secureStore';
import { type AccountSession, accountStorageKey, isAccountSessionCurrent } from './accountSession';
import { deleteMovedSecureItem, readMovedSecureItem } from './movedItem';

// The whole copy is encrypted and written anew each time.
const writePause = 10_000;

export type CachePersister = Persister & {
  /** Writes what still waits for its turn. */
  flush: () => Promise<void>;
};

/** Keeps one session's cache on the device, encrypted, because its settings hold keys. */
export function createCachePersister(owner: AccountSession): CachePersister {
  const key = accountStorageKey('server_cache', owner.id);
  let waiting: PersistedClient | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let written = '';

  async function flush(): Promise<void> {
    clearTimeout(timer);
    timer = undefined;
    const client = waiting;
    waiting = undefined;
    if (!client || !isAccountSessionCurrent(owner)) return;
    const state = JSON.stringify(client.clientState);
    if (state === written) return;
    try {
      await setSecureItem(key, JSON.stringify(client));
      written = state;
    } catch (error) {
      // The older copy stays; the next change tries again.
      console.warn('Cache copy not written:', (error as Error).message);
    }
  }

  return {
    flush,
    persistClient(client) {
      waiting = client;
      timer ??= setTimeout(flush, writePause);
    },
    async restoreClient() {
      const text = await readMovedSecureItem(key);
      return text ? (JSON.parse(text) as PersistedClient) : undefined;
    },
    async removeClient() {
      waiting = undefined;
      written = '';
      await deleteMovedSecureItem(key);
    },
  };
}
