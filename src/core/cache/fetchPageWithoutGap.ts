import type { InfiniteData, QueryClient, QueryKey } from '@tanstack/react-query';

type Counted = { total: number };

type Context = { client: QueryClient; queryKey: QueryKey; pageParam: number };

/** By how many records more a page begins earlier, for those that are deleted while it is fetched again. */
const MOST_SPARE = 5;

/** The latest page, by query: a refetch fetches its pages one after the other. */
const latestPages = new WeakMap<object, Counted>();

function getPreviousPage({ client, queryKey, pageParam }: Context): Counted | undefined {
  const query = client.getQueryCache().find({ queryKey, exact: true });
  if (!query || pageParam === 0) return undefined;
  return query.state.fetchMeta?.fetchMore
    ? (query.state.data as InfiniteData<Counted> | undefined)?.pages.at(-1)
    : latestPages.get(query);
}

/**
 * Fetches a page of a list that is paginated by offset. When somebody has deleted records since the previous page,
 * those behind them have moved up, and the page would leave some out. The total tells how many were deleted: the page
 * is fetched again from so many records earlier. What both pages hold then has to be left out by the caller.
 *
 * A list that grows at its end needs `getIds`, for there a new record can hide a deleted one from the total: each page
 * then begins with the last record of the previous one, which is searched for when it has moved.
 */
export async function fetchPageWithoutGap<Page extends Counted>(
  context: Context,
  fetchPage: (offset: number) => Promise<Page>,
  getIds?: (page: NoInfer<Page>) => readonly (string | number)[],
): Promise<Page> {
  const { client, queryKey, pageParam: offset } = context;
  const previous = getPreviousPage(context) as Page | undefined;
  const known = previous && getIds?.(previous);
  let before = previous?.total ?? 0;
  let spare = 0;
  const countMissing = (page: Page) => {
    const deleted = page.total > 0 ? Math.max(0, before - page.total) : 0;
    if (!known?.length) return Math.max(0, deleted - spare);
    const isJoined = getIds?.(page).some((id) => known.includes(id));
    return isJoined ? 0 : deleted || Math.max(1, known.length - 1);
  };
  let start = known?.length ? offset - 1 : offset;
  let page = await fetchPage(start);
  // Again if more than the spare records are deleted while the gap is being closed.
  for (let missing = countMissing(page); missing > 0 && start > 0; missing = countMissing(page)) {
    spare = Math.min(MOST_SPARE, spare + missing);
    start = Math.max(0, start - missing - spare);
    before = page.total;
    page = await fetchPage(start);
  }
  const query = client.getQueryCache().find({ queryKey, exact: true });
  if (query) latestPages.set(query, page);
  return page;
}
