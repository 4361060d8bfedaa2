import { useEffect, useEffectEvent } from 'react';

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
 * Loads further pages of a list: by itself while all loaded items are filtered out, because then there is nothing to
 * scroll.
 */
export function useNextPage(query: ListQuery, isEmpty: boolean) {
  const loadMore = () => void loadNextPage(query);
  // No retry after a failure: a list with few visible rows is always near its end and would retry forever.
  const canLoadMore =
    Boolean(query.hasNextPage) && !query.isFetchingNextPage && !query.isFetchNextPageError;
  const isSearchingOn = isEmpty && canLoadMore;
  const searchOn = useEffectEvent(loadMore);
  useEffect(() => {
    if (isSearchingOn) searchOn();
  }, [isSearchingOn]);
  return { canLoadMore, loadMore };
}
