import type { PersistedClient, Persister } from '@tanstack/react-query-persist-client';
import { logFailure } from '@/core/errors/localLog';
import {
  deleteAccountSecret,
  readAccountSecret,
  writeAccountSecret,
} from '../session/accountSecrets';
import { type AccountSession, isAccountSessionCurrent } from '../session/accountSession';
import { cutLongLists, restorePersistedQueries } from './persistedQueries';

const base = 'server_cache';
// Each write encrypts and stores the whole cache, so writes are throttled.
const writeIntervalMs = 10_000;

type CachePersister = Persister & {
  /** Writes now what the throttle still holds back. */
  flush: () => Promise<void>;
};

// React Query calls the persister on every cache event, most of which change no persisted data.
function fingerprint({ clientState }: PersistedClient): string {
  return clientState.queries
    .map(({ queryHash, state }) =>
      [queryHash, state.dataUpdatedAt, state.dataUpdateCount, state.isInvalidated].join(),
    )
    .join('\n');
}

/** Persists one session's cache on the device, encrypted, because the settings in it hold keys. */
export function createCachePersister(owner: AccountSession): CachePersister {
  let waiting: PersistedClient | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let written = '';
  // Read while the app's first components are still being prepared.
  let stored = owner.generation > 0 ? readAccountSecret(base, owner) : undefined;
  stored?.catch(() => {});

  async function flush(): Promise<void> {
    clearTimeout(timer);
    timer = undefined;
    const client = waiting;
    waiting = undefined;
    if (!client || !isAccountSessionCurrent(owner)) return;
    const content = fingerprint(client);
    if (content === written) return;
    stored = undefined;
    try {
      await writeAccountSecret(base, owner, JSON.stringify(cutLongLists(client)));
      written = content;
    } catch (error) {
      // The older cache stays on the device until the next change is written.
      logFailure('Cache copy not written:', error);
    }
  }

  return {
    flush,
    persistClient(client) {
      waiting = client;
      timer ??= setTimeout(flush, writeIntervalMs);
    },
    async restoreClient() {
      const text = await (stored ?? readAccountSecret(base, owner));
      stored = undefined;
      if (!text) return undefined;
      const client = restorePersistedQueries(JSON.parse(text));
      written = fingerprint(client);
      return client;
    },
    async removeClient() {
      waiting = undefined;
      written = '';
      stored = undefined;
      await deleteAccountSecret(base, owner);
    },
  };
}
