import type { InfiniteData, QueryClient, QueryKey } from '@tanstack/react-query';

type Counted = { total: number };

type Context = { client: QueryClient; queryKey: QueryKey; pageParam: number };

/** The latest page that was fetched, by query: a refetch caches its pages only once it has all of them. */
const latestPages = new WeakMap<object, Counted>();

function getPreviousPage({ client, queryKey, pageParam }: Context): Counted | undefined {
  const query = client.getQueryCache().find({ queryKey, exact: true });
  if (!query || pageParam === 0) return undefined;
  return query.state.fetchMeta?.fetchMore
    ? (query.state.data as InfiniteData<Counted> | undefined)?.pages.at(-1)
    : latestPages.get(query);
}

/** By how many records more a page begins earlier, for those that are deleted while it is fetched again. */
const MOST_SPARE = 5;

/**
 * Fetches a page of a list that is paginated by offset. When somebody deletes a record of the previous page, those
 * behind it move up, and the page would leave one out:
 *
 *     a b c | d e f    the first page has shown a, b and c
 *     a c d | e f      without b, the second one begins with e
 *
 * The total tells how many were deleted: the page is fetched again from so many records earlier. What both pages hold
 * then has to be left out by the caller.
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
  const previousIds = (previous && getIds?.(previous)) ?? [];

  /** How many records are left out before a page. It began `spare` records earlier than it had to. */
  function countMissing(page: Page, totalBefore: number, spare: number): number {
    const deleted = page.total > 0 ? Math.max(0, totalBefore - page.total) : 0;
    if (previousIds.length === 0) return Math.max(0, deleted - spare);
    const isJoined = getIds?.(page).some((id) => previousIds.includes(id));
    if (isJoined) return 0;
    // Where the total tells nothing, the last record is looked for a page earlier.
    return deleted || Math.max(1, previousIds.length - 1);
  }

  let start = previousIds.length > 0 ? offset - 1 : offset;
  let page = await fetchPage(start);
  let missing = countMissing(page, previous?.total ?? 0, 0);
  let spare = 0;
  while (missing > 0 && start > 0) {
    const { total } = page;
    spare = Math.min(MOST_SPARE, spare + missing);
    start = Math.max(0, start - missing - spare);
    page = await fetchPage(start);
    // More than the spare records may have been deleted meanwhile.
    missing = countMissing(page, total, spare);
  }
  const query = client.getQueryCache().find({ queryKey, exact: true });
  if (query) latestPages.set(query, page);
  return page;
}
