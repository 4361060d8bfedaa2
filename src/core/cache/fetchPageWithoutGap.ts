import type { InfiniteData, QueryClient, QueryKey } from '@tanstack/react-query';

type Counted = { total: number };

type Context = { client: QueryClient; queryKey: QueryKey; pageParam: number };

/** The total that came with the latest page, by query: a refetch fetches its pages one after the other. */
const latestTotals = new WeakMap<object, number>();

function getPreviousTotal({ client, queryKey, pageParam }: Context): number | undefined {
  const query = client.getQueryCache().find({ queryKey, exact: true });
  if (!query || pageParam === 0) return undefined;
  return query.state.fetchMeta?.fetchMore
    ? (query.state.data as InfiniteData<Counted> | undefined)?.pages.at(-1)?.total
    : latestTotals.get(query);
}

/**
 * Fetches a page of a list that is paginated by offset. When somebody has deleted records since the previous page,
 * those behind them have moved up, and the page would leave some out. The total tells how many were deleted: the page
 * is fetched again from so many records earlier. What both pages hold then has to be left out by the caller.
 */
export async function fetchPageWithoutGap<Page extends Counted>(
  context: Context,
  fetchPage: (offset: number) => Promise<Page>,
): Promise<Page> {
  const { client, queryKey, pageParam: offset } = context;
  let before = getPreviousTotal(context) ?? 0;
  let start = offset;
  let page = await fetchPage(start);
  // Again if another record is deleted while the gap is being closed.
  while (page.total > 0 && page.total < before && start > 0) {
    start = Math.max(0, start - (before - page.total));
    before = page.total;
    page = await fetchPage(start);
  }
  const query = client.getQueryCache().find({ queryKey, exact: true });
  if (query) latestTotals.set(query, page.total);
  return page;
}
