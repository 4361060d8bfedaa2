import { useEffect } from 'react';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';
import { useGarageList } from './useGarageList';

const PAUSE_MS = 1000;

/**
 * Loads the whole garage slowly while the screen is in front, which marks found posts as imported: they can be on any
 * page.
 */
export function useImportedPosts() {
  const isInFront = useIsInFront();
  const { hasNextPage, isFetching, isFetchNextPageError, fetchNextPage, dataUpdatedAt } =
    useGarageList({ snapshot: true });
  const canLoadMore = isInFront && hasNextPage && !isFetching && !isFetchNextPageError;
  // biome-ignore lint/correctness/useExhaustiveDependencies: the end of one load triggers the next.
  useEffect(() => {
    if (!canLoadMore) return;
    const timer = setTimeout(fetchNextPage, PAUSE_MS);
    return () => clearTimeout(timer);
  }, [canLoadMore, dataUpdatedAt]);
}
