import { AppState } from 'react-native';

/** The delay of the autosave: a crash loses no more than the last 400 ms of typing. */
const INTERVAL_MS = 400;
const FLUSH_TIMEOUT_MS = 1000;

type Flush = () => Promise<void>;

/** Saves that are scheduled or running. */
const pendingSaves = new Set<Flush>();
const flushAll = () => Promise.allSettled([...pendingSaves].map((flush) => flush()));

AppState.addEventListener('change', flushAll);

/** Saves everything now. Called before a rejected refresh token signs the user out and unmounts all screens. */
export async function flushPendingSaves(): Promise<void> {
  const end = Date.now() + FLUSH_TIMEOUT_MS;
  const timeout = new Promise((resolve) => setTimeout(resolve, FLUSH_TIMEOUT_MS));
  // What is typed while the first ones are written is pending by then.
  while (pendingSaves.size > 0 && Date.now() < end) await Promise.race([flushAll(), timeout]);
}

/**
 * Throttles the autosave of something that is being typed. `saveSoon` saves within 400 ms, or earlier when the app
 * goes to the background or the user is signed out; `flush` saves now and resolves when that is done.
 */
export function createAutosaveTimer(save: () => Promise<unknown>, intervalMs = INTERVAL_MS) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let last: Promise<unknown> | undefined;

  async function flush(): Promise<void> {
    clearTimeout(timer);
    timer = undefined;
    pendingSaves.add(flush);
    const own = save().catch((error: Error) => console.warn('Draft not saved:', error.message));
    last = own;
    await own;
    if (last === own && !timer) pendingSaves.delete(flush);
  }

  return {
    flush,
    saveSoon() {
      pendingSaves.add(flush);
      timer ??= setTimeout(() => void flush(), intervalMs);
    },
  };
}
