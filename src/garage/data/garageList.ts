import {
  CancelledError,
  type InfiniteData,
  type QueryClient,
  type QueryKey,
} from '@tanstack/react-query';
import { CanceledError, isCancel } from 'axios';
import {
  assertAccountSession,
  captureAccountSession,
  isAccountSessionCurrent,
} from '@/core/session/accountSession';
import type { GaragePage } from './GarageApi';

export type GarageListData = InfiniteData<GaragePage, number>;

const INVALIDATION_DELAY_MS = 100;

type Running<T> = WeakMap<QueryClient, Map<string, Promise<T>>>;

const refreshes: Running<GarageListData> = new WeakMap();
const invalidations: Running<void> = new WeakMap();

function runningOf<T>(all: Running<T>, client: QueryClient): Map<string, Promise<T>> {
  let running = all.get(client);
  if (!running) {
    running = new Map();
    all.set(client, running);
  }
  return running;
}

/** The offset of the next page; none when the list is complete. */
export function garageNextPage(last: GaragePage, pages: GaragePage[]): number | undefined {
  const held = pages.reduce((sum, page) => sum + page.items.length, 0);
  return held < last.total && last.items.length > 0 ? held : undefined;
}

/**
 * Loads the list anew and hands over its first page as soon as it is there. One refresh runs at a
 * time; the further pages follow in the background, or all pages are replaced at once.
 */
export function refreshGarageList(
  client: QueryClient,
  key: QueryKey,
  fetchPage: (offset: number) => Promise<GaragePage>,
  { preservePages = false }: { preservePages?: boolean } = {},
): Promise<GarageListData> {
  const session = captureAccountSession();
  const id = JSON.stringify([key, session.id, session.generation]);
  const running = runningOf(refreshes, client);
  const known = running.get(id);
  if (known) return known;

  const findEntry = () => client.getQueryCache().find({ queryKey: key, exact: true });
  let entry = findEntry();
  const loaded = client.getQueryData<GarageListData>(key)?.pages.length || 1;

  const check = (signal: AbortSignal) => {
    assertAccountSession(session);
    const current = findEntry();
    entry ??= current;
    if (signal.aborted || current !== entry) {
      throw contextChanged();
    }
  };
  const load = async (
    pages: number,
    page: typeof fetchPage,
    onPage?: (page: GaragePage, offset: number) => void,
  ) => {
    try {
      return await client.fetchInfiniteQuery({
        queryKey: key,
        queryFn: async ({ pageParam, signal }) => {
          check(signal);
          const reply = await page(pageParam);
          check(signal);
          onPage?.(reply, pageParam);
          return reply;
        },
        initialPageParam: 0,
        getNextPageParam: garageNextPage,
        pages,
        staleTime: 0,
      });
    } catch (error) {
      throw error instanceof CancelledError ? contextChanged() : error;
    }
  };

  const background: { work?: Promise<unknown> } = {};

  const refreshKeepingPages = () =>
    new Promise<GarageListData>((resolve, reject) => {
      const work = load(loaded, fetchPage, (page, offset) => {
        if (offset === 0) resolve(onePage(page));
      });
      background.work = work;
      // Joined to a load that someone else has just begun, it brings no page of its own.
      work.then(({ pages }) => pages[0] && resolve(onePage(pages[0])), reject);
    });

  const refreshFirstPage = async () => {
    const fresh = await load(1, fetchPage);
    const first = fresh.pages[0];
    if (loaded > 1 && first && garageNextPage(first, [first]) !== undefined) {
      let unused: GaragePage | undefined = first;
      background.work = load(loaded, async (offset) => {
        const page = offset === 0 ? unused : undefined;
        unused = undefined;
        return page ?? fetchPage(offset);
      }).catch((error) => {
        if (isCancel(error)) return;
        console.warn('[garage] background page refresh failed', (error as Error).message);
      });
    }
    return fresh;
  };

  const refresh = (async () => {
    await client.cancelQueries({ queryKey: key, exact: true });
    assertAccountSession(session);
    return preservePages && loaded > 1 ? refreshKeepingPages() : refreshFirstPage();
  })();
  running.set(id, refresh);
  refresh
    .then(() => background.work)
    .catch(() => {})
    .finally(() => {
      if (running.get(id) === refresh) running.delete(id);
    });
  return refresh;
}

const contextChanged = () => new CanceledError('Garage refresh context changed');

function onePage(page: GaragePage): GarageListData {
  return { pages: [page], pageParams: [0] };
}

/** Asks for the list anew; requests that come within a moment share one reload. */
export function invalidateGarageList(client: QueryClient, key: QueryKey): Promise<void> {
  const session = captureAccountSession();
  const id = JSON.stringify([key, session.id, session.generation]);
  const running = runningOf(invalidations, client);
  const known = running.get(id);
  if (known) return known;
  const invalidation = new Promise<void>((resolve, reject) => {
    setTimeout(() => {
      running.delete(id);
      if (!isAccountSessionCurrent(session)) resolve();
      else client.invalidateQueries({ queryKey: key, exact: true }).then(resolve, reject);
    }, INVALIDATION_DELAY_MS);
  });
  running.set(id, invalidation);
  return invalidation;
}
