import { useEffect, useEffectEvent, useRef } from 'react';

/** The part of a React Query result that the list uses. An infinite query loads its next page at the list's end. */
export type ListQuery = {
  data: unknown;
  error: Error | null;
  isRefetchError: boolean;
  isRefetching?: boolean;
  errorUpdateCount?: number;
  refetch: () => Promise<unknown>;
  hasNextPage?: boolean;
  isFetchingNextPage?: boolean;
  isFetchNextPageError?: boolean;
  fetchNextPage?: (options: { cancelRefetch: boolean }) => Promise<unknown>;
};

/** Loads the next page of a list, after a refetch that is under way. */
export async function loadNextPage({ isRefetching, fetchNextPage }: ListQuery) {
  const result = await fetchNextPage?.({ cancelRefetch: false });
  // React Query has waited for the refetch and left it at that.
  const refetched = isRefetching ? (result as Partial<ListQuery> | undefined) : undefined;
  if (refetched?.hasNextPage && !refetched.error) await fetchNextPage?.({ cancelRefetch: false });
}

/**
 * Loads further pages of a list. After a page that has brought no new rows, such as one whose items are all filtered
 * out, it goes on by itself: the list reports its end only once for each number of rows.
 */
export function useNextPage(query: ListQuery, rowCount: number) {
  const rowsBefore = useRef(0);
  const loadMore = () => {
    rowsBefore.current = rowCount;
    void loadNextPage(query);
  };
  // No retry after a failure: a list with few visible rows is always near its end and would retry forever.
  const canLoadMore =
    Boolean(query.hasNextPage) && !query.isFetchingNextPage && !query.isFetchNextPageError;
  const isEmpty = rowCount === 0;
  const searchOn = useEffectEvent(() => {
    if (isEmpty || rowCount === rowsBefore.current) loadMore();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a filter can also hide all rows later.
  useEffect(() => {
    if (canLoadMore) searchOn();
  }, [canLoadMore, isEmpty]);
  return { canLoadMore, loadMore };
}
