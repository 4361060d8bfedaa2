import { hashKey, type QueryClient, type QueryKey, useQueryClient } from '@tanstack/react-query';
import { useSyncExternalStore } from 'react';
import { isOutcomeUnknown } from '../api/writeOutcome';
import { createEvent } from '../events/createEvent';
import { applyChanges, type Change, changeCached, untilRefetched } from './refetchOutdated';

const none: readonly Change<unknown>[] = [];
const pendingWrites = new WeakMap<QueryClient, Map<string, readonly Change<unknown>[]>>();
/** Changes whose write has ended with an unknown outcome: they wait for the list. */
const left = new WeakSet<Change<unknown>>();
const changes = createEvent<[]>();

const getPendingWrites = (client: QueryClient, key: QueryKey) =>
  pendingWrites.get(client)?.get(hashKey(key)) ?? none;

function setPendingWrites(client: QueryClient, key: QueryKey, writes: readonly Change<unknown>[]) {
  const all = pendingWrites.get(client) ?? new Map();
  pendingWrites.set(client, all);
  if (writes.length) all.set(hashKey(key), writes);
  else all.delete(hashKey(key));
  changes.fire();
}

/**
 * Optimistic update of a cached list. The cache keeps the server's data; `useOptimisticData` applies the
 * pending changes on top, also after a refetch, so the rollback of a failed write removes only its own change.
 * After the last write the list is fetched again, unless `applyReply` derives it from the reply.
 *
 *     mutationFn: (id: string) =>
 *       optimisticWrite(client, notesKey, removeItem(id), () => api.delete(`/notes/${id}`)),
 */
export async function optimisticWrite<Data, Reply>(
  client: QueryClient,
  key: QueryKey,
  change: Change<Data>,
  write: () => Promise<Reply>,
  applyReply?: (reply: Reply) => Change<Data> | undefined,
): Promise<Reply> {
  // A function of its own, so that of two writes with the same `change` each removes only one.
  const own: Change<unknown> = (data) => change(data as Data);
  const end = () =>
    setPendingWrites(
      client,
      key,
      getPendingWrites(client, key).filter((each) => each !== own),
    );
  /** Only marks the list as outdated while other writes are running: the last of them fetches it. */
  const refetch = () => {
    const isLast = getPendingWrites(client, key).every((each) => left.has(each));
    const refetchType = isLast ? 'active' : 'none';
    return client.invalidateQueries({ queryKey: key, exact: true, refetchType });
  };

  setPendingWrites(client, key, [...getPendingWrites(client, key), own]);
  const fetchedAt = client.getQueryState(key)?.dataUpdatedAt;
  try {
    const reply = await write();
    const replyChange = applyReply?.(reply);
    const { fetchStatus, isInvalidated, dataUpdatedAt } = client.getQueryState(key) ?? {};
    // A list fetched during the write may hold a later change of another device, which the reply undoes.
    const isOverlapped = fetchStatus === 'fetching' || dataUpdatedAt !== fetchedAt;
    changeCached(client, key, replyChange ?? change);
    end();
    if (!replyChange || isOverlapped || isInvalidated) void refetch();
    return reply;
  } catch (error) {
    // The write may have taken effect, so its change stays visible until the service tells.
    if (isOutcomeUnknown(error)) {
      left.add(own);
      void untilRefetched(client, key).then(end);
    } else {
      end();
      void refetch();
    }
    throw error;
  }
}

/** Cached data with the pending changes of `optimisticWrite` applied. */
export function useOptimisticData<Data>(key: QueryKey, data: Data): Data {
  const client = useQueryClient();
  const writes = useSyncExternalStore(changes.listen, () => getPendingWrites(client, key));
  return data === undefined ? data : applyChanges(data, writes);
}
