import { hashKey, type QueryClient, type QueryKey, useQueryClient } from '@tanstack/react-query';
import { useSyncExternalStore } from 'react';
import { isOutcomeUnknown } from '../api/outcome';
import { createBus } from '../events/createBus';

/** Must be able to run again on data that shows the write already: "without this one", "with that text". */
type Change<Data> = (data: Data) => Data;

const none: readonly Change<unknown>[] = [];
const running = new WeakMap<QueryClient, Map<string, readonly Change<unknown>[]>>();
const changes = createBus<[]>();

const writesOf = (client: QueryClient, key: QueryKey) =>
  running.get(client)?.get(hashKey(key)) ?? none;

function setWrites(client: QueryClient, key: QueryKey, writes: readonly Change<unknown>[]) {
  const all = running.get(client) ?? new Map();
  running.set(client, all);
  if (writes.length) all.set(hashKey(key), writes);
  else all.delete(hashKey(key));
  changes.fire();
}

/**
 * Shows a write in a cached list before the service has answered. The cache holds only what the service
 * said; `useWithWrites` lays the running writes over it, over every reload too. So a refused write takes
 * back itself and nothing else, in whatever order several end. The list is loaded anew after the last,
 * unless `settle` says what the reply makes of it, and no load was stopped.
 *
 *     mutationFn: (id: string) =>
 *       writeAhead(client, notesKey, removeItem(id), () => api.delete(`/notes/${id}`)),
 */
export async function optimisticWrite<Data, Reply>(
  client: QueryClient,
  key: QueryKey,
  change: Change<Data>,
  write: () => Promise<Reply>,
  settle?: (reply: Reply) => Change<Data> | undefined,
): Promise<Reply> {
  // One of its own, so that the same change made twice ends twice.
  const own: Change<unknown> = (data) => change(data as Data);
  const end = () =>
    setWrites(
      client,
      key,
      writesOf(client, key).filter((each) => each !== own),
    );
  /** Others that still run bring the reload when they end. */
  const reload = () => {
    const isLast = writesOf(client, key).every((each) => each === own);
    const refetchType = isLast ? 'active' : 'none';
    return client.invalidateQueries({ queryKey: key, exact: true, refetchType });
  };

  setWrites(client, key, [...writesOf(client, key), own]);
  try {
    const reply = await write();
    const settled = settle?.(reply);
    const { fetchStatus, isInvalidated } = client.getQueryState(key) ?? {};
    const isOutdated = !settled || fetchStatus === 'fetching' || isInvalidated;
    // A load that began before the write ended can bring the old list back.
    await client.cancelQueries({ queryKey: key, exact: true });
    client.setQueryData<Data>(key, (data) => data && (settled ?? change)(data), {
      updatedAt: client.getQueryState(key)?.dataUpdatedAt,
    });
    end();
    if (isOutdated) void reload();
    return reply;
  } catch (error) {
    // It may have taken effect, so it stays in sight until the list has told.
    if (isOutcomeUnknown(error)) void reload().finally(end);
    else {
      end();
      void reload();
    }
    throw error;
  }
}

/** The loaded data as it looks with the running writes of `writeAhead`. */
export function useOptimisticData<Data>(key: QueryKey, data: Data): Data {
  const client = useQueryClient();
  const writes = useSyncExternalStore(changes.listen, () => writesOf(client, key));
  return data === undefined ? data : withWrites(data, writes);
}

const withWrites = <Data>(data: Data, writes: readonly Change<unknown>[]): Data =>
  writes.reduce<unknown>((shown, change) => change(shown), data) as Data;
