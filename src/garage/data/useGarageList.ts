import { focusManager, useInfiniteQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import { isTemporaryFailure } from '@/core/api/writeOutcome';
import { refetchByTimer } from '@/core/cache/listFreshness';
import { useOptimisticData } from '@/core/cache/optimisticWrite';
import { changeCached } from '@/core/cache/refetchOutdated';
import { uniqueBy } from '@/core/uniqueBy';
import { useGarageApi } from './api/useGarageApi';
import { type GarageListData, garageListQuery, waitForFirstPage } from './garageList';
import { syncImported } from './importedPosts';
import { useGarageScope } from './scope/GarageScopeContext';
import { garageKey, garageProfileKey, PERSONAL_SCOPE, scopeKey } from './scope/garageScope';
import { suggestedQuery } from './vkQueue/vkQueue';
import { storeInList } from './writes/writeItem';

const flatten = ({ pages }: GarageListData) => ({
  items: uniqueBy(
    pages.flatMap(({ items }) => items),
    ({ id }) => id,
  ),
  total: pages[0]?.total ?? 0,
});

/** A first load that was lost is repeated by itself, each time after twice the pause. */
const FIRST_RETRY_MS = 5000;

/** Asks for the first posts, and the suggestions above them, while the garage itself is still being drawn. */
export function useEarlyGarageList() {
  const client = useQueryClient();
  const api = useGarageApi(PERSONAL_SCOPE);
  useEffect(() => {
    void client.prefetchInfiniteQuery(garageListQuery(PERSONAL_SCOPE, api));
    const loadSuggested = () => void client.prefetchQuery(suggestedQuery);
    loadSuggested();
    // The tab bar counts them, whether or not the garage is ever opened.
    return focusManager.subscribe((isFocused) => isFocused && loadSuggested());
  }, [client, api]);
}

/** The posts of the garage that the screen shows, with optimistic updates. A `snapshot` is never fetched again. */
export function useGarageList({ snapshot = false } = {}) {
  const scope = useGarageScope();
  const api = useGarageApi();
  const client = useQueryClient();
  const shared = scope.kind === 'shared';
  const owner = scopeKey(scope);

  const query = useInfiniteQuery({
    ...garageListQuery(scope, api),
    select: flatten,
    // If the early fetch failed, its error is shown instead of fetching again.
    retryOnMount: false,
    refetchOnMount: !snapshot,
    refetchOnWindowFocus: false,
    refetchInterval: ({ state }) =>
      !state.data &&
      isTemporaryFailure(state.error) &&
      Math.min(60_000, FIRST_RETRY_MS * 2 ** (state.errorUpdateCount - 1)),
  });
  const list = useOptimisticData(garageKey(scope), query.data);
  const { data: loaded, hasNextPage } = query;

  useEffect(() => {
    if (loaded && !shared) syncImported(loaded.items, !hasNextPage);
  }, [loaded, shared, hasNextPage]);

  useEffect(() => {
    if (!shared) return;
    client.invalidateQueries(
      { queryKey: garageProfileKey(owner), exact: true },
      { cancelRefetch: false },
    );
  }, [client, shared, owner]);

  return {
    ...query,
    queryKey: garageKey(scope),
    data: list?.items,
    totalItems: list?.total ?? 0,
    /**
     * `isBackground` is for timers: it refetches a long list only in part, and reuses a refetch that is already running,
     * which could be too old an answer for the user.
     */
    refetch: async ({ isBackground = false } = {}) => {
      if (shared) {
        client.invalidateQueries({ queryKey: garageProfileKey(owner), exact: true });
      }
      if (isBackground) return refetchByTimer(client, garageKey(scope));
      // Who has pulled waits for the posts on top; the others can take a hundred requests.
      await Promise.race([query.refetch(), waitForFirstPage(client, scope)]);
    },
    /** Shows what has become of these posts, wherever in the list they are. */
    refetchItems: async (ids: string[]) => {
      const pageCount = client.getQueryData<GarageListData>(garageKey(scope))?.pages.length ?? 0;
      // The whole list takes fewer requests than so many posts.
      if (ids.length > pageCount) return void (await query.refetch({ cancelRefetch: false }));
      const refetchItem = async (id: string) => {
        const stored = storeInList(await api.getFresh(id));
        changeCached(client, garageKey(scope), stored);
      };
      await Promise.all(ids.map(refetchItem));
    },
    fetchNextPage: () => query.fetchNextPage({ cancelRefetch: false }),
  };
}
