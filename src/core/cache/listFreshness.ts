import {
  focusManager,
  type InfiniteData,
  type QueryClient,
  type QueryKey,
  useQueryClient,
} from '@tanstack/react-query';
import { useEffect } from 'react';
import { isTemporaryFailure } from '../api/writeOutcome';

// React Query refetches every loaded page of a list, one request each, while VK answers three a second.
const MAX_REFETCHED_PAGES = 5;
/** How long a list that several people change counts as fresh: it is fetched again when it is opened later. */
export const LIST_FRESH_MS = 30_000;

const KEEPS_PLACE_MS = 600_000;

type Pages = InfiniteData<unknown, unknown>;

/** Keeps only the first page of a list that is no longer shown, or a refetch would load all pages again. */
export function trimToFirstPage(client: QueryClient, queryKey: QueryKey) {
  client.setQueryData<Pages>(
    queryKey,
    (data) =>
      data?.pages && {
        ...data,
        pages: data.pages.slice(0, 1),
        pageParams: data.pageParams.slice(0, 1),
      },
    { updatedAt: client.getQueryState(queryKey)?.dataUpdatedAt },
  );
}

type ReturnOptions = {
  /**
   * For a list that is needed whole, such as the garage: when it is long, only its first pages are refetched, and the
   * older ones stay. They are refetched too after ten minutes.
   */
  keepsPages?: boolean;
};

type RecordPages = InfiniteData<{ items: { id: string }[]; total: number }, unknown> & {
  /** When the older pages were fetched, if that was before the first ones. */
  olderFetchedAt?: number;
};

/** The older records are those behind the last refetched one. What is missing before it was deleted. */
function addOlderPages(fresh: RecordPages, old: RecordPages, olderFetchedAt: number): RecordPages {
  const freshIds = fresh.pages.flatMap(({ items }) => items.map(({ id }) => id));
  const oldIds = old.pages.flatMap(({ items }) => items.map(({ id }) => id));
  const known = new Set(oldIds);
  const seam = freshIds.findLast((id) => known.has(id));
  const isWhole = new Set(freshIds).size >= (fresh.pages.at(-1)?.total ?? 0);
  // Without a common record there may be unknown ones in between, so the list goes on loading from here.
  if (isWhole || seam === undefined) return fresh;
  const older = new Set(oldIds.slice(oldIds.indexOf(seam) + 1));
  for (const id of freshIds) older.delete(id);
  const pages = old.pages
    .map((page) => ({ ...page, items: page.items.filter(({ id }) => older.has(id)) }))
    .filter(({ items }) => items.length > 0);
  return {
    pages: [...fresh.pages, ...pages],
    pageParams: [...fresh.pageParams, ...old.pageParams.slice(old.pages.length - pages.length)],
    olderFetchedAt,
  };
}

/**
 * `older` is the list from before the refetch, which puts its first page into the cache at once. Without it only the
 * first page remains. The rest of the list changes once all has arrived: without a connection it stays as it is.
 */
function refetchFirstPages(
  client: QueryClient,
  queryKey: QueryKey,
  older?: { data: RecordPages; fetchedAt: number },
) {
  const query = client.getQueryCache().find<RecordPages>({ queryKey, exact: true });
  if (!query?.isActive() || !query.isStale()) return;
  const { options } = query;
  const firstPages = {
    ...options,
    pages: older ? MAX_REFETCHED_PAGES : 1,
    // React Query lets a persister wrap the fetch of all pages: the list is never cached without the older ones.
    persister: async (fetchPages: (context: never) => unknown, context: unknown) => {
      const fresh = (await fetchPages(context as never)) as RecordPages;
      return older ? addOlderPages(fresh, older.data, older.fetchedAt) : fresh;
    },
  };
  // The list shows an error itself.
  query.fetch(firstPages, { cancelRefetch: !older }).catch(() => {});
  // Later refetches are of all pages again.
  query.setOptions(options);
}

function refetchStaleList(client: QueryClient, queryKey: QueryKey, keepsPages: boolean) {
  const { data, dataUpdatedAt = 0, error } = client.getQueryState<RecordPages>(queryKey) ?? {};
  // A list that was refused, not lost, waits for the user to retry.
  if (!data && error && !isTemporaryFailure(error)) return;
  if (data && data.pages?.length > MAX_REFETCHED_PAGES) {
    const fetchedAt = data.olderFetchedAt ?? dataUpdatedAt;
    const isRecent = Date.now() - fetchedAt < KEEPS_PLACE_MS;
    if (isRecent && keepsPages) return refetchFirstPages(client, queryKey, { data, fetchedAt });
    // Whoever has scrolled that far and comes back soon goes on where he was.
    if (isRecent) return;
    if (!keepsPages) return refetchFirstPages(client, queryKey);
  }
  const filters = { queryKey, exact: true, type: 'active', stale: true } as const;
  void client.refetchQueries(filters, { cancelRefetch: false });
}

/**
 * Refetches a list that has aged when the user comes back to its tab or to the app. The query of a list with pages
 * needs `refetchOnWindowFocus: false`.
 */
export function useRefetchOnReturn(
  queryKey: QueryKey,
  isInFront: boolean,
  { keepsPages = false }: ReturnOptions = {},
) {
  const client = useQueryClient();
  const key = JSON.stringify(queryKey);
  useEffect(() => {
    if (!isInFront) return;
    const refetch = () => refetchStaleList(client, JSON.parse(key), keepsPages);
    refetch();
    return focusManager.subscribe((isFocused) => isFocused && refetch());
  }, [client, key, isInFront, keepsPages]);
}
