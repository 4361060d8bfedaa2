import { useInfiniteQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import type { GarageItem } from '@/records/garage';
import { useGarageScope } from './GarageScopeContext';
import { type GarageListData, garageNextPage, refreshGarageList } from './garageList';
import { garageKey, scopeKey } from './garageScope';
import { useGarageApi } from './useGarageApi';

/** An item that moved between two loads stands on both pages; it is shown once. */
function flatten(data: GarageListData): { items: GarageItem[]; total: number } {
  const items = new Map<string, GarageItem>();
  for (const page of data.pages) {
    for (const item of page.items) if (!items.has(item.id)) items.set(item.id, item);
  }
  return { items: [...items.values()], total: data.pages[0]?.total ?? 0 };
}

export function useGarageList() {
  const scope = useGarageScope();
  const api = useGarageApi();
  const client = useQueryClient();
  const key = garageKey(scope);
  const shared = scope.kind === 'shared';
  const owner = scopeKey(scope);

  const query = useInfiniteQuery({
    queryKey: key,
    queryFn: ({ pageParam }) => api.list(pageParam),
    initialPageParam: 0,
    getNextPageParam: garageNextPage,
    select: flatten,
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
