import { subscribeAccountSession } from '../session/accountSession';

type Waiting<T> = { item: T; since: number };

/**
 * One place for something that a screen is to take up, which may not be there yet: `put` hands it to the
 * screen that listens, or keeps it for the next one, for `keptMs` at most. The last one put counts. It is
 * emptied when the account changes; only what came before the stored sign-in was restored stays.
 */
export function createStickyEvent<T>({ keptMs = Number.POSITIVE_INFINITY } = {}) {
  let waiting: Waiting<T> | undefined;
  let reader: ((item: T) => void) | undefined;

  subscribeAccountSession((left) => {
    if (left.generation > 0) waiting = undefined;
  });

  function take(): T | undefined {
    const last = waiting;
    waiting = undefined;
    const age = last ? Date.now() - last.since : 0;
    return age >= 0 && age < keptMs ? last?.item : undefined;
  }

  function deliver() {
    const item = reader && take();
    if (item !== undefined) reader?.(item);
  }

  return {
    put(item: T) {
      waiting = { item, since: Date.now() };
      deliver();
    },
    take,
    clear() {
      waiting = undefined;
    },
    /** Takes up what waits, and from now on whatever comes; the last to listen gets it. */
    listen(next: (item: T) => void): () => void {
      reader = next;
      deliver();
      return () => {
        if (reader === next) reader = undefined;
      };
    },
  };
}
