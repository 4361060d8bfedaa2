import {
  hashKey,
  type InfiniteData,
  infiniteQueryOptions,
  type QueryClient,
} from '@tanstack/react-query';
import { CanceledError } from 'axios';
import { fetchPageWithoutGap } from '@/core/cache/fetchPageWithoutGap';
import { LIST_FRESH_MS, refetchNewest } from '@/core/cache/listFreshness';
import { withLaterChanges } from '@/core/cache/refetchOutdated';
import type { GarageItem } from '@/records/posts/garage';
import type { GarageApi, GaragePage } from './api/GarageApi';
import { GARAGE_KEY, type GarageScope, garageKey } from './scope/garageScope';

/**
 * `rest`: how many posts follow the page. Unlike an offset it stays true when loaded posts are deleted, and unlike the
 * number of loaded posts it doesn't count those that somebody else has deleted meanwhile.
 */
type LoadedPage = GaragePage & { rest?: number };

export type GarageListData = InfiniteData<LoadedPage, number>;

/** The offset of the next page; none when the list is complete. */
export function garageNextPage(last: LoadedPage, pages: LoadedPage[]): number | undefined {
  const loadedCount = pages.reduce((sum, page) => sum + page.items.length, 0);
  const offset = last.rest === undefined ? loadedCount : last.total - last.rest;
  return offset < last.total && last.items.length > 0 ? offset : undefined;
}

/**
 * Posts that newer ones have displaced from the first page are kept at its end: the second page doesn't
 * hold them until it has been fetched, too.
 */
function replaceFirstPage([old, ...later]: LoadedPage[], page: LoadedPage): LoadedPage[] {
  const ids = new Set(page.items.map(({ id }) => id));
  const displaced = old?.items.filter(({ id }) => !ids.has(id)) ?? [];
  return [{ ...page, items: [...page.items, ...displaced] }, ...later];
}

/** A refetch of many pages shows the first one at once, and the others when all have arrived. */
export const garageListQuery = (scope: GarageScope, api: Pick<GarageApi, 'list'>) =>
  infiniteQueryOptions({
    queryKey: garageKey(scope),
    queryFn: async (context) => {
      const { client, queryKey, pageParam, signal } = context;
      const page = await fetchPageWithoutGap(context, async (offset): Promise<LoadedPage> => {
        const list = await api.list(offset, signal);
        return { ...list, rest: list.total - offset - list.items.length };
      });
      if (signal.aborted) throw new CanceledError('Garage load given up');
      if (pageParam === 0) {
        client.setQueryData<GarageListData>(
          queryKey,
          (list) =>
            list &&
            withLaterChanges(client, queryKey, {
              ...list,
              pages: replaceFirstPage(list.pages, page),
            }),
          { updatedAt: client.getQueryState(queryKey)?.dataUpdatedAt },
        );
      }
      return page;
    },
    initialPageParam: 0,
    getNextPageParam: garageNextPage,
    staleTime: LIST_FRESH_MS,
  });

/** Called after a post was made, whose place is at the top of its garage. */
export function refetchNewPosts(client: QueryClient): void {
  for (const { queryKey } of client.getQueryCache().findAll({ queryKey: GARAGE_KEY })) {
    void refetchNewest(client, queryKey);
  }
}

/** Resolves once a running refetch has shown its first page, or has failed. */
export const waitForFirstPage = (client: QueryClient, scope: GarageScope): Promise<void> =>
  new Promise((resolve) => {
    const hash = hashKey(garageKey(scope));
    const stop = client.getQueryCache().subscribe((event) => {
      if (event.type !== 'updated' || event.query.queryHash !== hash) return;
      if (event.action.type !== 'success' && event.action.type !== 'error') return;
      stop();
      resolve();
    });
  });

/** The garage's posts as last fetched, without the optimistic updates that the user sees. */
export const getCachedItems = (client: QueryClient, scope: GarageScope): GarageItem[] | undefined =>
  client.getQueryData<GarageListData>(garageKey(scope))?.pages.flatMap(({ items }) => items);

/** Whether all of the garage's posts are in the cache, so that only the newest ones can be missing there. */
export function isGarageWhole(client: QueryClient, scope: GarageScope): boolean {
  const pages = client.getQueryData<GarageListData>(garageKey(scope))?.pages;
  const last = pages?.at(-1);
  return last !== undefined && garageNextPage(last, pages ?? []) === undefined;
}
