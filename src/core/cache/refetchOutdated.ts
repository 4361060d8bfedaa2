import { focusManager, type Query, type QueryClient, type QueryKey } from '@tanstack/react-query';
import { isTemporaryFailure } from '../api/writeOutcome';

// While a query is being loaded, a write or an event can change its data at the service. The load may have begun before
// that, and bring the former state. It is never cancelled, or a list would show nothing while events come faster than it
// loads. Instead:
//
// - When it is known what has changed, `changeCached` changes the cached data, and what the load brings, too.
// - Otherwise `refetchAfterEvent` lets one more load follow, however many events there were.

// biome-ignore lint/suspicious/noExplicitAny: the cache holds data of each kind
type AnyQuery = Query<any, any, any, any>;
/** Must be idempotent, because it also runs on fetched data that holds the change already. */
export type Change<Data> = (data: Data) => Data;

type Refetch = {
  /** How many pages of the list it fetches. */
  pages: number;
  run: () => unknown;
};

type Outdated = {
  /** The load that was under way at the latest write or event. */
  earlierLoad?: Promise<unknown>;
  /** What that load may lack. */
  changes: Change<unknown>[];
  /** Whether one more load has to follow. */
  needsLoad: boolean;
  /** Makes that load: the widest refetch that was asked for. */
  refetch?: Refetch;
  followUp?: Promise<void>;
};

/** The queries that a write or an event has changed, until a later load has succeeded. */
const outdated = new WeakMap<AnyQuery, Outdated>();

function track(query: AnyQuery): Outdated {
  const state = outdated.get(query) ?? { changes: [], needsLoad: false };
  outdated.set(query, state);
  if (query.state.fetchStatus !== 'idle') state.earlierLoad = query.promise;
  return state;
}

/** Marks a query as outdated by a write or an event, and refetches it, after the load that is under way. */
export async function refetchAfterEvent(query: AnyQuery, refetch?: Refetch): Promise<void> {
  const state = track(query);
  state.needsLoad = true;
  query.invalidate();
  if (!refetch) return;
  if (refetch.pages >= (state.refetch?.pages ?? 0)) state.refetch = refetch;
  if (query.state.fetchStatus === 'idle') {
    await refetch.run();
  } else {
    state.followUp ??= followUp(query, state);
    await state.followUp;
  }
}

/** Before one load follows another, so that a next page which the user has scrolled to gets its turn. */
const FOLLOW_UP_PAUSE_MS = 50;

async function followUp(query: AnyQuery, state: Outdated) {
  while (query.promise) {
    await query.promise.catch(() => {});
    await new Promise((resolve) => setTimeout(resolve, FOLLOW_UP_PAUSE_MS));
  }
  state.followUp = undefined;
  const isNeeded = outdated.get(query) === state && query.isActive();
  // After a failure `refetchOutdated` goes on.
  if (isNeeded && query.state.status !== 'error') await state.refetch?.run();
}

/** Changes cached data as a write or an event has changed it at the service. */
export function changeCached<Data>(client: QueryClient, queryKey: QueryKey, change: Change<Data>) {
  const query = client.getQueryCache().find({ queryKey, exact: true });
  if (!query) return;
  if (query.state.fetchStatus !== 'idle') track(query).changes.push(change as Change<unknown>);
  setChanged(query, [change as Change<unknown>]);
}

function setChanged(query: AnyQuery, changes: Change<unknown>[]) {
  const { data, dataUpdatedAt, isInvalidated } = query.state;
  if (data === undefined || changes.length === 0) return;
  query.setData(applyChanges(data, changes), { updatedAt: dataUpdatedAt, manual: true });
  if (isInvalidated) query.invalidate();
}

export const applyChanges = <Data>(data: Data, changes: readonly Change<unknown>[]): Data =>
  changes.reduce<unknown>((changed, change) => change(changed), data) as Data;

/** Part of a load that is shown before the rest has arrived, with the changes that it may lack. */
export const withLaterChanges = <Data>(client: QueryClient, queryKey: QueryKey, data: Data) => {
  const query = client.getQueryCache().find({ queryKey, exact: true });
  return applyChanges(data, (query && outdated.get(query)?.changes) ?? []);
};

/** Called with each query whose load has succeeded, before any screen has shown that. */
export function finishLoad(query: AnyQuery): void {
  const isNextPage = query.state.fetchMeta?.fetchMore !== undefined;
  if (!isNextPage) {
    clearTimeout(retries.get(query)?.timer);
    retries.delete(query);
  }
  const state = outdated.get(query);
  if (!state) return;
  // A next page leaves the others as they were.
  const mayLackChanges = isNextPage || state.earlierLoad === query.promise;
  if (mayLackChanges) setChanged(query, state.changes);
  state.changes = [];
  if (mayLackChanges && state.needsLoad) query.invalidate();
  else outdated.delete(query);
}

const FIRST_PAUSE_MS = 3000;
const LONGEST_PAUSE_MS = 60_000;

type Retry = { pause: number; timer: ReturnType<typeof setTimeout> };

/** The next attempt of each query whose load has failed: one, however many failures there were. */
const retries = new WeakMap<object, Retry>();

function whenInFront(run: () => void) {
  if (focusManager.isFocused()) return run();
  const stop = focusManager.subscribe((isFocused) => {
    if (!isFocused) return;
    stop();
    run();
  });
}

/**
 * Fetches a list until the service answers: the connection that has lost the reply to a write loses the list, too. A
 * next page that was lost waits for the user.
 */
export function refetchOutdated(error: unknown, query: AnyQuery): void {
  const isNeeded = () =>
    query.isActive() && (outdated.get(query)?.needsLoad || !query.state.fetchMeta?.fetchMore);
  if (!isNeeded() || !isTemporaryFailure(error)) return;
  const last = retries.get(query);
  clearTimeout(last?.timer);
  const pause = last ? Math.min(LONGEST_PAUSE_MS, last.pause * 1.5) : FIRST_PAUSE_MS;
  const retry = () => {
    if (!isNeeded() || query.state.fetchStatus !== 'idle') return;
    const refetch = outdated.get(query)?.refetch;
    if (refetch) refetch.run();
    else query.fetch().catch(() => {});
  };
  const timer = setTimeout(() => whenInFront(retry), pause);
  retries.set(query, { pause, timer });
}

/** Marks a query as outdated, and resolves once the service has sent its data anew, or has refused to. */
export function untilRefetched(client: QueryClient, queryKey: QueryKey): Promise<void> {
  const cache = client.getQueryCache();
  const since = Date.now();
  const isOpen = () => {
    const query = cache.find({ queryKey, exact: true });
    if (!query) return false;
    const { data, error, errorUpdatedAt } = query.state;
    // The settings come from the phone when the service can't be reached.
    if ((data as { isUnconfirmed?: boolean } | undefined)?.isUnconfirmed) return true;
    if (!outdated.get(query)?.needsLoad) return false;
    return !error || errorUpdatedAt < since || isTemporaryFailure(error);
  };
  void client.invalidateQueries({ queryKey, exact: true });
  return new Promise((resolve) => {
    const check = () => {
      if (isOpen()) return;
      stop();
      resolve();
    };
    // By then `finishLoad` has seen the load too.
    const stop = cache.subscribe(() => queueMicrotask(check));
    check();
  });
}
