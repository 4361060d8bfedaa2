import { useEffect, useEffectEvent } from 'react';

/** The part of a React Query result that the list uses. An infinite query loads its next page at the list's end. */
export type ListQuery = {
  data: unknown;
  error: Error | null;
  isRefetchError: boolean;
  errorUpdateCount?: number;
  refetch: () => Promise<unknown>;
  hasNextPage?: boolean;
  isFetchingNextPage?: boolean;
  isFetchNextPageError?: boolean;
  fetchNextPage?: (options: { cancelRefetch: boolean }) => Promise<unknown>;
};

/**
 * Loads further pages of a list: by itself while all loaded items are filtered out, because then there is nothing to
 * scroll.
 */
export function useNextPage(query: ListQuery, isEmpty: boolean) {
  const loadMore = () => void query.fetchNextPage?.({ cancelRefetch: false });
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
