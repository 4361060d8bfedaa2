import { focusManager, type Query, type QueryClient, type QueryKey } from '@tanstack/react-query';
import { isTemporaryFailure } from '../api/writeOutcome';

const FIRST_PAUSE_MS = 3000;
const LONGEST_PAUSE_MS = 60_000;
const pauses = new WeakMap<object, number>();

/**
 * Fetches a list that a write or an event has marked as outdated until the service answers: the connection that has
 * lost the reply to a write loses the list, too. Other failed lists wait for the user.
 */
export function refetchOutdated(error: unknown, query: Query<unknown, unknown, unknown>): void {
  const isNeeded = () => query.state.isInvalidated && query.isActive();
  if (!isNeeded() || !isTemporaryFailure(error)) return;
  const pause = pauses.get(query) ?? FIRST_PAUSE_MS;
  pauses.set(query, Math.min(LONGEST_PAUSE_MS, pause * 1.5));
  setTimeout(() => {
    if (!isNeeded() || query.state.fetchStatus !== 'idle' || !focusManager.isFocused()) return;
    query.fetch().catch(() => {});
  }, pause);
}

export const endPause = (query: object) => pauses.delete(query);

/** Marks a query as outdated, and resolves once the service has sent its data anew, or has refused to. */
export function untilRefetched(client: QueryClient, queryKey: QueryKey): Promise<void> {
  const cache = client.getQueryCache();
  const since = Date.now();
  const isOpen = () => {
    const state = cache.find({ queryKey, exact: true })?.state;
    if (!state) return false;
    // The settings come from the phone when the service can't be reached.
    if ((state.data as { isUnconfirmed?: boolean } | undefined)?.isUnconfirmed) return true;
    if (state.dataUpdatedAt >= since) return false;
    return !state.error || state.errorUpdatedAt < since || isTemporaryFailure(state.error);
  };
  void client.invalidateQueries({ queryKey, exact: true });
  return new Promise((resolve) => {
    const stop = cache.subscribe(() => {
      if (isOpen()) return;
      stop();
      resolve();
    });
    if (!isOpen()) {
      stop();
      resolve();
    }
  });
}
