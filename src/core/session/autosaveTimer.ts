import { isCancel } from 'axios';
import { AppState } from 'react-native';
import { logFailure } from '@/core/errors/localLog';

/** The delay of the autosave: a crash loses no more than the last 400 ms of typing. */
const INTERVAL_MS = 400;
const FLUSH_TIMEOUT_MS = 1000;

type Flush = () => Promise<void>;

/** What the device doesn't have yet: a pending save is scheduled or running. */
const unsaved = new Map<Flush, 'pending' | 'failed'>();
const flushAll = (saves: Iterable<Flush>) => Promise.allSettled([...saves].map((flush) => flush()));

AppState.addEventListener('change', () => flushAll(unsaved.keys()));

/** Saves everything now. Called before a rejected refresh token signs the user out and unmounts all screens. */
export async function flushPendingSaves(): Promise<void> {
  const end = Date.now() + FLUSH_TIMEOUT_MS;
  const timeout = new Promise((resolve) => setTimeout(resolve, FLUSH_TIMEOUT_MS));
  let saves = [...unsaved.keys()];
  while (saves.length > 0 && Date.now() < end) {
    await Promise.race([flushAll(saves), timeout]);
    // What was typed while the first ones were written. One that has failed would only do so again.
    saves = [...unsaved.keys()].filter((flush) => unsaved.get(flush) === 'pending');
  }
}

/**
 * Throttles the autosave of something that is being typed. `saveSoon` saves within 400 ms, or earlier when the app
 * goes to the background or the user is signed out; `flush` saves now and resolves when that is done. A `save` that
 * throws, as on a full phone, is tried again at the next of these moments.
 */
export function createAutosaveTimer(save: () => Promise<unknown>, intervalMs = INTERVAL_MS) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let last: Promise<unknown> | undefined;

  async function flush(): Promise<void> {
    clearTimeout(timer);
    timer = undefined;
    unsaved.set(flush, 'pending');
    let hasFailed = false;
    const own = save().catch((error: Error) => {
      // What belongs to a former account can't be saved any more.
      if (isCancel(error)) return;
      hasFailed = true;
      logFailure('Draft not saved:', error);
    });
    last = own;
    await own;
    if (last !== own || timer) return;
    if (hasFailed) unsaved.set(flush, 'failed');
    else unsaved.delete(flush);
  }

  return {
    flush,
    saveSoon() {
      unsaved.set(flush, 'pending');
      timer ??= setTimeout(() => void flush(), intervalMs);
    },
  };
}
