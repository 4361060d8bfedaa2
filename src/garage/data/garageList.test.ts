import {
  InfiniteQueryObserver,
  QueryClient,
  QueryClientProvider,
  useInfiniteQuery,
} from '@tanstack/react-query';
import { renderHook, waitFor } from '@testing-library/react-native';
import { createElement, type ReactNode, useEffect } from 'react';
import { LIST_FRESH_MS, useRefetchOnReturn } from '@/core/cache/listFreshness';
import type { GaragePage } from './api/GarageApi';
import {
  type GarageListData,
  garageListQuery,
  garageNextPage,
  waitForFirstPage,
} from './garageList';
import { PERSONAL_SCOPE } from './scope/garageScope';

const page = (mark: string, total = 6): GaragePage => ({
  items: [{ id: `${mark}-1` }, { id: `${mark}-2` }] as never,
  total,
});

const settle = () => new Promise((resolve) => setTimeout(resolve, 5));

/** Three loaded pages, and a service whose replies the test gives by hand. */
function loadedList() {
  const asked: { offset: number; signal?: AbortSignal; reply: (page: GaragePage) => void }[] = [];
  const client = new QueryClient({ defaultOptions: { queries: { gcTime: Infinity } } });
  const query = garageListQuery(PERSONAL_SCOPE, {
    list: (offset = 0, signal) => new Promise((reply) => asked.push({ offset, signal, reply })),
  });
  client.setQueryData<GarageListData>(query.queryKey, {
    pages: [page('old0'), page('old2'), page('old4')],
    pageParams: [0, 2, 4],
  });
  return {
    asked,
    reload: () =>
      void client.fetchInfiniteQuery({ ...query, pages: 3, staleTime: 0 }).catch(() => {}),
    waitForFirstPage: () => waitForFirstPage(client, PERSONAL_SCOPE),
    giveUp: () => client.cancelQueries({ queryKey: query.queryKey }),
    answer: async (mark: string) => {
      await settle();
      asked.at(-1)?.reply(page(mark));
      await settle();
    },
    shown: () =>
      client
        .getQueryData<GarageListData>(query.queryKey)
        ?.pages.map(({ items }) => items.map(({ id }) => id).join(' ')),
  };
}

test('a page without items ends the list, whatever the total says', () => {
  const empty = { items: [], total: 9 };
  expect(garageNextPage(page('a'), [page('a')])).toBe(2);
  expect(garageNextPage(empty, [page('a'), empty])).toBeUndefined();
  expect(garageNextPage(page('a', 2), [page('a', 2)])).toBeUndefined();
});

test('a post deleted elsewhere between two pages leaves no other one out', async () => {
  const posts = Array.from({ length: 9 }, (_, index) => ({ id: `${index}` }));
  const client = new QueryClient({ defaultOptions: { queries: { gcTime: Infinity } } });
  const query = garageListQuery(PERSONAL_SCOPE, {
    list: async (offset = 0) => ({
      items: posts.slice(offset, offset + 2) as never,
      total: posts.length,
    }),
  });
  const list = new InfiniteQueryObserver(client, query);
  await list.refetch();
  for (let pages = 1; pages < 9 && list.getCurrentResult().hasNextPage; pages++) {
    // The first two, which were loaded already, and the last three at once.
    if (pages < 3) posts.shift();
    if (pages === 3) posts.splice(-3);
    await list.fetchNextPage();
  }
  const shown = list
    .getCurrentResult()
    .data?.pages.flatMap(({ items }) => items.map(({ id }) => id));
  expect(list.getCurrentResult().hasNextPage).toBe(false);
  expect([...new Set(shown)]).toEqual([...'012345']);
});

test('a post deleted while the gap of another one is being closed leaves none out', async () => {
  const posts = [...'012345'].map((id) => ({ id }));
  const client = new QueryClient({ defaultOptions: { queries: { gcTime: Infinity } } });
  const query = garageListQuery(PERSONAL_SCOPE, {
    list: async (offset = 0) => {
      const page = { items: posts.slice(offset, offset + 2) as never, total: posts.length };
      if (posts.length > 4) posts.shift();
      return page;
    },
  });
  const { pages } = await client.fetchInfiniteQuery({ ...query, pages: 9 });
  const ids = pages.flatMap(({ items }) => items.map(({ id }) => id));
  expect([...new Set(ids)]).toEqual(expect.arrayContaining([...'2345']));
});

test('whoever deletes a post during each request doesn’t hold up the next page', async () => {
  const posts = Array.from({ length: 200 }, (_, index) => ({ id: `${index}` }));
  const client = new QueryClient({ defaultOptions: { queries: { gcTime: Infinity } } });
  const list = jest.fn(async (offset = 0) => {
    const page = { items: posts.slice(offset, offset + 50) as never, total: posts.length };
    posts.shift();
    return page;
  });
  await client.fetchInfiniteQuery({ ...garageListQuery(PERSONAL_SCOPE, { list }), pages: 9 });
  expect(list.mock.calls.length).toBeLessThan(10);
});

test('a reload shows the first page at once and never less than there was', async () => {
  const { reload, answer, shown, asked, ...list } = loadedList();
  const onFirstPage = jest.fn();
  void list.waitForFirstPage().then(onFirstPage);
  reload();
  await settle();
  expect(onFirstPage).not.toHaveBeenCalled();
  await answer('new0');
  expect(onFirstPage).toHaveBeenCalled();
  // The old first posts may stand on the second page by now.
  expect(shown()).toEqual(['new0-1 new0-2 old0-1 old0-2', 'old2-1 old2-2', 'old4-1 old4-2']);
  await answer('new2');
  await answer('new4');
  expect(shown()).toEqual(['new0-1 new0-2', 'new2-1 new2-2', 'new4-1 new4-2']);
  expect(asked.map(({ offset }) => offset)).toEqual([0, 2, 4]);
});

test('a reload that is given up asks for no further page', async () => {
  const { reload, giveUp, answer, shown, asked } = loadedList();
  reload();
  await settle();
  await giveUp();
  expect(asked[0]?.signal?.aborted).toBe(true);
  await answer('new0');
  expect(asked).toHaveLength(1);
  expect(shown()).toEqual(['old0-1 old0-2', 'old2-1 old2-2', 'old4-1 old4-2']);
});

function useReturnToGarage(query: ReturnType<typeof garageListQuery>) {
  const list = useInfiniteQuery({ ...query, refetchOnMount: false });
  useRefetchOnReturn(query.queryKey, true, { keepsPages: true });
  useEffect(() => {
    if (list.hasNextPage && !list.isFetching) void list.fetchNextPage();
  });
}

test.each([
  ['a new post', (ids: string[]) => ['new', ...ids], 5],
  ['a deleted post', (ids: string[]) => ids.filter((id) => id !== 'd'), 5],
  ['all but a few deleted', (ids: string[]) => ids.slice(0, 3), 2],
  [
    'so many new posts that the rest has to be loaded too',
    (ids) => [...'0123456789AB', ...ids],
    14,
  ],
])('a long garage shows on return what changed elsewhere: %s', async (_, change, requests) => {
  let ids = [...'abcdefghijklmnop'];
  const asked: number[] = [];
  const query = garageListQuery(PERSONAL_SCOPE, {
    list: async (offset = 0) => {
      asked.push(offset);
      const items = ids.slice(offset, offset + 2).map((id) => ({ id }));
      return { items: items as never, total: ids.length };
    },
  });
  const client = new QueryClient({ defaultOptions: { queries: { gcTime: Infinity } } });
  const loaded = await client.fetchInfiniteQuery({ ...query, pages: 8 });
  client.setQueryData(query.queryKey, loaded, { updatedAt: Date.now() - LIST_FRESH_MS });
  asked.length = 0;
  ids = change(ids);
  await renderHook(() => useReturnToGarage(query), {
    wrapper: ({ children }: { children: ReactNode }) =>
      createElement(QueryClientProvider, { client }, children),
  });
  await waitFor(() => {
    expect(asked).toHaveLength(requests);
    expect(client.isFetching()).toBe(0);
  });
  const shown = client
    .getQueryData<GarageListData>(query.queryKey)
    ?.pages.flatMap(({ items }) => items.map(({ id }) => id));
  expect([...new Set(shown)]).toEqual(ids);
});
