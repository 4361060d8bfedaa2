import { infiniteQueryOptions, useInfiniteQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import type { GarageItem } from '@/records/garage';
import type { GarageApi } from './GarageApi';
import { type GarageListData, garageNextPage, refreshGarageList } from './garageList';
import { useGarageScope } from './scope/GarageScopeContext';
import { type GarageScope, garageKey, PERSONAL_SCOPE, scopeKey } from './scope/garageScope';
import { useGarageApi } from './useGarageApi';

/** An item that moved between two loads stands on both pages; it is shown once. */
function flatten(data: GarageListData): { items: GarageItem[]; total: number } {
  const items = new Map<string, GarageItem>();
  for (const page of data.pages) {
    for (const item of page.items) if (!items.has(item.id)) items.set(item.id, item);
  }
  return { items: [...items.values()], total: data.pages[0]?.total ?? 0 };
}

const listQuery = (scope: GarageScope, api: GarageApi) =>
  infiniteQueryOptions({
    queryKey: garageKey(scope),
    queryFn: ({ pageParam }) => api.list(pageParam),
    initialPageParam: 0,
    getNextPageParam: garageNextPage,
  });

/** Asks for the first posts while the garage itself is still being drawn. */
export function useEarlyGarageList() {
  const client = useQueryClient();
  const api = useGarageApi(PERSONAL_SCOPE);
  useEffect(() => {
    void client.prefetchInfiniteQuery(listQuery(PERSONAL_SCOPE, api));
  }, [client, api]);
}

export function useGarageList() {
  const scope = useGarageScope();
  const api = useGarageApi();
  const client = useQueryClient();
  const key = garageKey(scope);
  const shared = scope.kind === 'shared';
  const owner = scopeKey(scope);

  const query = useInfiniteQuery({
    ...listQuery(scope, api),
    select: flatten,
    // A refusal that came before the garage was drawn is told, not asked for again.
    retryOnMount: false,
  });

  useEffect(() => {
    if (!shared) return;
    client.invalidateQueries(
      { queryKey: ['garage-profile', owner], exact: true },
      { cancelRefetch: false },
    );
  }, [client, shared, owner]);

  return {
    ...query,
    data: query.data?.items,
    totalItems: query.data?.total ?? 0,
    refetch: async ({ preservePages = false, throwOnError = false } = {}) => {
      if (shared) {
        client.invalidateQueries({ queryKey: ['garage-profile', owner], exact: true });
      }
      try {
        return await refreshGarageList(client, key, api.list, { preservePages });
      } catch (error) {
        if (throwOnError) throw error;
        return undefined;
      }
    },
    fetchNextPage: () => query.fetchNextPage({ cancelRefetch: false }),
  };
}
