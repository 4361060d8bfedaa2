import type { PersistedClient, Persister } from '@tanstack/react-query-persist-client';
import {
  deleteAccountSecret,
  readAccountSecret,
  writeAccountSecret,
} from '../session/accountSecrets';
import { type AccountSession, isAccountSessionCurrent } from '../session/accountSession';
import { readKeptQueries } from './persistedQueries';

const base = 'server_cache';
// The whole copy is encrypted and written anew each time.
const writePause = 10_000;

export type CachePersister = Persister & {
  /** Writes what still waits for its turn. */
  flush: () => Promise<void>;
};

// Most of the cache's events change nothing that is kept.
function fingerprint({ clientState }: PersistedClient): string {
  return clientState.queries
    .map(({ queryHash, state }) =>
      [queryHash, state.dataUpdatedAt, state.dataUpdateCount, state.isInvalidated].join(),
    )
    .join('\n');
}

/** Keeps one session's cache on the device, encrypted, because its settings hold keys. */
export function createCachePersister(owner: AccountSession): CachePersister {
  let waiting: PersistedClient | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let written = '';

  async function flush(): Promise<void> {
    clearTimeout(timer);
    timer = undefined;
    const client = waiting;
    waiting = undefined;
    if (!client || !isAccountSessionCurrent(owner)) return;
    const content = fingerprint(client);
    if (content === written) return;
    try {
      await writeAccountSecret(base, owner, JSON.stringify(client));
      written = content;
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
      const text = await readAccountSecret(base, owner);
      if (!text) return undefined;
      const client = readKeptQueries(JSON.parse(text));
      written = fingerprint(client);
      return client;
    },
    async removeClient() {
      waiting = undefined;
      written = '';
      await deleteAccountSecret(base, owner);
    },
  };
}
