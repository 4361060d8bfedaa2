import { type InfiniteData, infiniteQueryOptions, type QueryClient } from '@tanstack/react-query';
import { CanceledError } from 'axios';
import type { GarageItem } from '@/records/posts/garage';
import type { GarageApi, GaragePage } from './api/GarageApi';
import { type GarageScope, garageKey } from './scope/garageScope';

export type GarageListData = InfiniteData<GaragePage, number>;

/** The offset of the next page; none when the list is complete. */
export function garageNextPage(last: GaragePage, pages: GaragePage[]): number | undefined {
  const held = pages.reduce((sum, page) => sum + page.items.length, 0);
  return held < last.total && last.items.length > 0 ? held : undefined;
}

/** What new posts have pushed off the first page stands on none, until the next ones are loaded anew too. */
function withFirst([old, ...later]: GaragePage[], page: GaragePage): GaragePage[] {
  const ids = new Set(page.items.map(({ id }) => id));
  const pushed = old?.items.filter(({ id }) => !ids.has(id)) ?? [];
  return [{ ...page, items: [...page.items, ...pushed] }, ...later];
}

/** A reload of many pages shows the first at once, and replaces the others when all are there. */
export const garageListQuery = (scope: GarageScope, api: Pick<GarageApi, 'list'>) =>
  infiniteQueryOptions({
    queryKey: garageKey(scope),
    queryFn: async ({ client, queryKey, pageParam, signal }) => {
      const page = await api.list(pageParam, signal);
      if (signal.aborted) throw new CanceledError('Garage load given up');
      if (pageParam === 0) {
        client.setQueryData<GarageListData>(
          queryKey,
          (list) => list && { ...list, pages: withFirst(list.pages, page) },
          { updatedAt: client.getQueryState(queryKey)?.dataUpdatedAt },
        );
      }
      return page;
    },
    initialPageParam: 0,
    getNextPageParam: garageNextPage,
  });

/** The garage's posts as the service last told them; what is shown may be ahead of it. */
export const loadedItems = (client: QueryClient, scope: GarageScope): GarageItem[] | undefined =>
  client.getQueryData<GarageListData>(garageKey(scope))?.pages.flatMap(({ items }) => items);
