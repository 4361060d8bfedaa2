import {
  focusManager,
  type InfiniteData,
  type Query,
  type QueryClient,
  type QueryKey,
  useQueryClient,
} from '@tanstack/react-query';
import { useEffect } from 'react';
import { isTemporaryFailure } from '../api/writeOutcome';
import { refetchAfterEvent } from './refetchOutdated';

// React Query refetches every loaded page of a list, one request each, while VK answers three a second.
const MAX_REFETCHED_PAGES = 5;
/** How long a list that several people change counts as fresh: it is fetched again when it is opened later. */
export const LIST_FRESH_MS = 30_000;

const KEEPS_PLACE_MS = 600_000;

type Pages = InfiniteData<unknown, unknown>;

/** Keeps only the first page of a list that is no longer shown, or a refetch would load all pages again. */
export function trimToFirstPage(client: QueryClient, queryKey: QueryKey) {
  // By then the screen that leaves the list no longer counts; another one may still show it.
  queueMicrotask(() => {
    if (client.getQueryCache().find({ queryKey, exact: true })?.getObserversCount()) return;
    client.setQueryData<Pages>(
      queryKey,
      (data) =>
        data?.pages && {
          ...data,
          pages: data.pages.slice(0, 1),
          pageParams: data.pageParams.slice(0, 1),
        },
      { updatedAt: client.getQueryState(queryKey)?.dataUpdatedAt },
    );
  });
}

type ReturnOptions = {
  /**
   * For a list that is needed whole, such as the garage, or scrolled far: when it is long, only its first pages are
   * refetched, and the older ones stay. They are refetched too after ten minutes.
   */
  keepsPages?: boolean;
  /** Refetches the list so often while it is in front, too. */
  intervalMs?: number;
};

type RecordPages = InfiniteData<{ items: { id: string | number }[]; total: number }, unknown> & {
  /** When the older pages were fetched, if that was before the first ones. */
  olderFetchedAt?: number;
};

/** The older records are those behind the last refetched one. What is missing before it was deleted. */
function addOlderPages(fresh: RecordPages, old: RecordPages, olderFetchedAt: number): RecordPages {
  const freshIds = fresh.pages.flatMap(({ items }) => items.map(({ id }) => id));
  const oldIds = old.pages.flatMap(({ items }) => items.map(({ id }) => id));
  const known = new Set(oldIds);
  const seam = freshIds.findLast((id) => known.has(id));
  const last = fresh.pages.at(-1);
  const isWhole = new Set(freshIds).size >= (last?.total ?? 0);
  // Without a common record there may be unknown ones in between, so the list goes on loading from here.
  if (!last || isWhole || seam === undefined) return fresh;
  const older = new Set(oldIds.slice(oldIds.indexOf(seam) + 1));
  for (const id of freshIds) older.delete(id);
  const rest = old.pages.map((page) => ({
    ...page,
    items: page.items.filter(({ id }) => older.has(id)),
  }));
  // What new records have displaced joins the last fresh page, or each refetch would leave the list a page longer.
  const displaced = rest.splice(0, fresh.pages.length).flatMap(({ items }) => items);
  const pages = [
    ...fresh.pages.slice(0, -1),
    { ...last, items: [...last.items, ...displaced] },
    ...rest.filter(({ items }) => items.length > 0),
  ];
  return { pages, pageParams: old.pageParams.slice(0, pages.length), olderFetchedAt };
}

type FirstPages = {
  count: number;
  /**
   * The list whose other pages are kept, from before the refetch, which can put its first page into the cache at once.
   * Without it only the fetched pages remain.
   */
  older?: { data: RecordPages; fetchedAt: number };
};

/** The list changes once all pages have arrived: without a connection it stays as it is. */
async function refetchFirstPages(query: Query<RecordPages>, { count, older }: FirstPages) {
  const { options } = query;
  const firstPages = {
    ...options,
    pages: count,
    // React Query lets a persister wrap the fetch of all pages: the list is never cached without the older ones.
    persister: async (fetchPages: (context: never) => unknown, context: unknown) => {
      const fresh = (await fetchPages(context as never)) as RecordPages;
      return older ? addOlderPages(fresh, older.data, older.fetchedAt) : fresh;
    },
  };
  const fetched = query.fetch(firstPages);
  // Later refetches are of all pages again.
  query.setOptions(options);
  // The list shows an error itself.
  await fetched.catch(() => {});
}

type Refetch = { keepsPages: boolean; firstPages?: number };

async function refetchStaleList(
  query: Query<RecordPages> | undefined,
  { keepsPages, firstPages = MAX_REFETCHED_PAGES }: Refetch,
): Promise<void> {
  if (!query?.isActive() || !query.isStale()) return;
  const { data, dataUpdatedAt, error } = query.state;
  // A list that was refused, not lost, waits for the user to retry.
  if (!data && error && !isTemporaryFailure(error)) return;
  if (data && data.pages?.length > firstPages) {
    const fetchedAt = data.olderFetchedAt ?? dataUpdatedAt;
    const isRecent = Date.now() - fetchedAt < KEEPS_PLACE_MS;
    if (isRecent && keepsPages) {
      const older = { data, fetchedAt };
      return refetchFirstPages(query, { count: firstPages, older });
    }
    // Whoever has scrolled that far and comes back soon goes on where he was.
    if (isRecent) return;
    if (!keepsPages) return refetchFirstPages(query, { count: 1 });
  }
  await query.fetch().catch(() => {});
}

const findList = (client: QueryClient, queryKey: QueryKey) =>
  client.getQueryCache().find<RecordPages>({ queryKey, exact: true });

/**
 * Refetches a list that something has changed, or may have, though the user hasn't asked for it. Of a long one only the
 * first pages are fetched, where new records appear: each page is a request, and VK answers three a second.
 */
export async function refetchNewest(
  client: QueryClient,
  queryKey: QueryKey,
  firstPages = MAX_REFETCHED_PAGES,
) {
  const query = findList(client, queryKey);
  const run = () => refetchStaleList(query, { keepsPages: true, firstPages });
  if (query) await refetchAfterEvent(query, { pages: firstPages, run });
}

/** The same when only time has passed: a refetch that is under way will do. */
export async function refetchByTimer(client: QueryClient, queryKey: QueryKey) {
  const { fetchStatus, fetchMeta } = client.getQueryState(queryKey) ?? {};
  if (fetchStatus === 'idle' || fetchMeta?.fetchMore) await refetchNewest(client, queryKey);
}

/**
 * Refetches a list that has aged when the user comes back to its tab or to the app. The query of a list with pages
 * needs `refetchOnWindowFocus: false`.
 */
export function useRefetchOnReturn(
  queryKey: QueryKey,
  isInFront: boolean,
  { keepsPages = false, intervalMs }: ReturnOptions = {},
) {
  const client = useQueryClient();
  const key = JSON.stringify(queryKey);
  useEffect(() => {
    if (!isInFront) return;
    const refetch = () => void refetchStaleList(findList(client, JSON.parse(key)), { keepsPages });
    refetch();
    return focusManager.subscribe((isFocused) => isFocused && refetch());
  }, [client, key, isInFront, keepsPages]);
  useEffect(() => {
    if (!isInFront || !intervalMs) return;
    const timer = setInterval(() => {
      if (focusManager.isFocused()) void refetchByTimer(client, JSON.parse(key));
    }, intervalMs);
    return () => clearInterval(timer);
  }, [client, key, isInFront, intervalMs]);
}
