import { type InfiniteData, infiniteQueryOptions, type QueryClient } from '@tanstack/react-query';
import { CanceledError } from 'axios';
import type { GarageItem } from '@/records/posts/garage';
import type { GarageApi, GaragePage } from './api/GarageApi';
import { type GarageScope, garageKey } from './scope/garageScope';

export type GarageListData = InfiniteData<GaragePage, number>;

/** The offset of the next page; none when the list is complete. */
export function garageNextPage(last: GaragePage, pages: GaragePage[]): number | undefined {
  const loadedCount = pages.reduce((sum, page) => sum + page.items.length, 0);
  return loadedCount < last.total && last.items.length > 0 ? loadedCount : undefined;
}

/**
 * Posts that newer ones have displaced from the first page are kept at its end: the second page doesn't
 * hold them until it has been fetched, too.
 */
function replaceFirstPage([old, ...later]: GaragePage[], page: GaragePage): GaragePage[] {
  const ids = new Set(page.items.map(({ id }) => id));
  const displaced = old?.items.filter(({ id }) => !ids.has(id)) ?? [];
  return [{ ...page, items: [...page.items, ...displaced] }, ...later];
}

/** A refetch of many pages shows the first one at once, and the others when all have arrived. */
export const garageListQuery = (scope: GarageScope, api: Pick<GarageApi, 'list'>) =>
  infiniteQueryOptions({
    queryKey: garageKey(scope),
    queryFn: async ({ client, queryKey, pageParam, signal }) => {
      const page = await api.list(pageParam, signal);
      if (signal.aborted) throw new CanceledError('Garage load given up');
      if (pageParam === 0) {
        client.setQueryData<GarageListData>(
          queryKey,
          (list) => list && { ...list, pages: replaceFirstPage(list.pages, page) },
          { updatedAt: client.getQueryState(queryKey)?.dataUpdatedAt },
        );
      }
      return page;
    },
    initialPageParam: 0,
    getNextPageParam: garageNextPage,
  });

/** The garage's posts as last fetched, without the optimistic updates that the user sees. */
export const getCachedItems = (client: QueryClient, scope: GarageScope): GarageItem[] | undefined =>
  client.getQueryData<GarageListData>(garageKey(scope))?.pages.flatMap(({ items }) => items);
