import { subscribeAccountSession } from '../session/accountSession';

type Waiting<T> = { item: T; since: number };

/**
 * A sticky event: passes an item to a screen that may not be mounted yet. `put` hands it to the listener, or
 * keeps the last one until somebody listens, for `keptMs` at most. A change of account clears it, except the
 * restoring of the stored sign-in at the start, because a link may have opened the app before that.
 */
export function createStickyEvent<T>({ keptMs = Number.POSITIVE_INFINITY } = {}) {
  let waiting: Waiting<T> | undefined;
  let listener: ((item: T) => void) | undefined;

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
    const item = listener && take();
    if (item !== undefined) listener?.(item);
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
    /** Gets the waiting item and all later ones. There is one listener: the last one replaces the others. */
    listen(next: (item: T) => void): () => void {
      listener = next;
      deliver();
      return () => {
        if (listener === next) listener = undefined;
      };
    },
  };
}
