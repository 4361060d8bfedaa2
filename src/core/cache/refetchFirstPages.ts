import type { InfiniteData, Query } from '@tanstack/react-query';

export type RecordPages = InfiniteData<
  { items: { id: string | number }[]; total: number },
  unknown
> & {
  /** When the pages behind the first ones were fetched, if that was earlier. */
  olderFetchedAt?: number;
};

export const getOlderFetchedAt = ({ state }: Query<RecordPages>) =>
  state.data?.olderFetchedAt ?? state.dataUpdatedAt;

const getIds = ({ pages }: RecordPages) => pages.flatMap(({ items }) => items.map(({ id }) => id));

/**
 * The fresh first pages, followed by the records that stood behind them before. Both parts meet at the last fresh record
 * that was known: what stood before it, and isn't fresh, was deleted.
 */
function joinOlderPages(fresh: RecordPages, old: RecordPages, olderFetchedAt: number): RecordPages {
  const freshIds = getIds(fresh);
  const oldIds = getIds(old);
  const known = new Set(oldIds);
  const meeting = freshIds.findLast((id) => known.has(id));
  const last = fresh.pages.at(-1);
  const isWhole = new Set(freshIds).size >= (last?.total ?? 0);
  // Without a common record there may be unknown ones in between, so the list goes on loading from here.
  if (!last || isWhole || meeting === undefined) return fresh;

  const older = new Set(oldIds.slice(oldIds.indexOf(meeting) + 1));
  for (const id of freshIds) older.delete(id);
  const olderPages = old.pages.map((page) => ({
    ...page,
    items: page.items.filter(({ id }) => older.has(id)),
  }));
  // New records have moved some from the first pages to behind them. Those join the last fresh page: on one of their
  // own, the list would get a page longer with each refetch.
  const moved = olderPages.splice(0, fresh.pages.length).flatMap(({ items }) => items);
  const pages = [
    ...fresh.pages.slice(0, -1),
    { ...last, items: [...last.items, ...moved] },
    ...olderPages.filter(({ items }) => items.length > 0),
  ];
  return { pages, pageParams: old.pageParams.slice(0, pages.length), olderFetchedAt };
}

/**
 * Refetches the first pages of a list, which changes once all of them have arrived. The pages behind them stay with
 * `keepsOlder`, and are dropped without it.
 */
export async function refetchFirstPages(
  query: Query<RecordPages>,
  count: number,
  { keepsOlder = false } = {},
) {
  const { options } = query;
  // Read now, for a refetch can put its first page into the cache at once.
  const old = query.state.data;
  const olderFetchedAt = getOlderFetchedAt(query);
  const fetched = query.fetch({
    ...options,
    // React Query's option for the number of pages, which the type of a query's options lacks.
    ...{ pages: count },
    // Wraps the fetch of all these pages, so that the list is never cached without the older ones.
    persister: async (fetchPages, context) => {
      const fresh = (await fetchPages(context as never)) as RecordPages;
      return keepsOlder && old ? joinOlderPages(fresh, old, olderFetchedAt) : fresh;
    },
  });
  // A query keeps the options of its latest fetch, but the next one is of all pages again.
  query.setOptions(options);
  // The list shows an error itself.
  await fetched.catch(() => {});
}
