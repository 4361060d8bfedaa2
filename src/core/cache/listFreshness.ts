import {
  focusManager,
  type InfiniteData,
  type QueryClient,
  type QueryKey,
  useQueryClient,
} from '@tanstack/react-query';
import { useEffect } from 'react';
import { isTemporaryFailure } from '../api/writeOutcome';
import { getOlderFetchedAt, type RecordPages, refetchFirstPages } from './refetchFirstPages';
import { refetchAfterEvent } from './refetchOutdated';

// React Query refetches every loaded page of a list, one request each, while VK answers three a second.
const MAX_REFETCHED_PAGES = 5;
/** How long a list that several people change counts as fresh: it is fetched again when it is opened later. */
export const LIST_FRESH_MS = 30_000;

/** Whoever comes back to a long list within this time finds the place to which he had scrolled. */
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

type Refetch = { keepsPages: boolean; firstPages?: number };

async function refetchStaleList(
  client: QueryClient,
  queryKey: QueryKey,
  { keepsPages, firstPages = MAX_REFETCHED_PAGES }: Refetch,
): Promise<void> {
  const query = findList(client, queryKey);
  if (!query?.isActive() || !query.isStale()) return;
  const { data, error } = query.state;
  // A list that was refused, not lost, waits for the user to retry.
  if (!data && error && !isTemporaryFailure(error)) return;
  if (data && data.pages?.length > firstPages) {
    const isRecent = Date.now() - getOlderFetchedAt(query) < KEEPS_PLACE_MS;
    if (keepsPages && isRecent) return refetchFirstPages(query, firstPages, { keepsOlder: true });
    // The refetch drops the other pages, and with them his place.
    if (!keepsPages) return isRecent ? undefined : refetchFirstPages(query, 1);
  }
  await client.refetchQueries({ queryKey, exact: true }, { cancelRefetch: false });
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
  const run = () => refetchStaleList(client, queryKey, { keepsPages: true, firstPages });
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
    const refetch = () => void refetchStaleList(client, JSON.parse(key), { keepsPages });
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
