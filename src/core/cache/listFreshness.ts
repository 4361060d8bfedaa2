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
  /** For a list that is needed whole, such as the garage: only its refetch waits, no page is dropped. */
  keepsPages?: boolean;
};

/** The other pages are dropped once the first one has arrived: without a connection all of them stay. */
function refetchFirstPage(client: QueryClient, queryKey: QueryKey) {
  const query = client.getQueryCache().find<Pages>({ queryKey, exact: true });
  if (!query?.isActive() || !query.isStale()) return;
  const options = { ...query.options, pages: 1 };
  // The list shows an error itself.
  query.fetch(options, { cancelRefetch: true }).catch(() => {});
}

function refetchStaleList(client: QueryClient, queryKey: QueryKey, keepsPages: boolean) {
  const { data, dataUpdatedAt = 0, error } = client.getQueryState<Pages>(queryKey) ?? {};
  // A list that was refused, not lost, waits for the user to retry.
  if (!data && error && !isTemporaryFailure(error)) return;
  if ((data?.pages?.length ?? 0) > MAX_REFETCHED_PAGES) {
    // Whoever has scrolled that far and comes back soon goes on where he was.
    if (Date.now() - dataUpdatedAt < KEEPS_PLACE_MS) return;
    if (!keepsPages) return refetchFirstPage(client, queryKey);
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
