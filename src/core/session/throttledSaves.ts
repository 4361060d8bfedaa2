import { AppState } from 'react-native';

/** A crash costs no more than the typing of this time. */
const PAUSE_MS = 400;
const LONGEST_WAIT_MS = 1000;

type Write = () => Promise<void>;

/** Those that have begun too, until they are through. */
const due = new Set<Write>();
const writeAll = () => Promise.allSettled([...due].map((flush) => flush()));

AppState.addEventListener('change', writeAll);

/** For the moment before the service's end of a sign-in closes every screen. */
export async function flushPendingSaves(): Promise<void> {
  await Promise.race([writeAll(), new Promise((resolve) => setTimeout(resolve, LONGEST_WAIT_MS))]);
}

/**
 * Brings the device's copy of something that is being typed up to date: soon after `touch`, and before the
 * app or the sign-in may end. `write` does it now, and resolves when it is done.
 */
export function createThrottledSave(save: () => Promise<unknown>, pauseMs = PAUSE_MS) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let last: Promise<unknown> | undefined;

  async function flush(): Promise<void> {
    clearTimeout(timer);
    timer = undefined;
    due.add(flush);
    const own = save().catch((error: Error) => console.warn('Not kept:', error.message));
    last = own;
    await own;
    if (last === own && !timer) due.delete(flush);
  }

  return {
    flush: flush,
    touch() {
      due.add(flush);
      timer ??= setTimeout(() => void flush(), pauseMs);
    },
  };
}
