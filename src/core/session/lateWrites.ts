import { AppState } from 'react-native';

/** A crash costs no more than the typing of this time. */
const PAUSE_MS = 400;
const LONGEST_WAIT_MS = 1000;

type Write = () => Promise<void>;

/** Those that have begun too, until they are through. */
const due = new Set<Write>();
const writeAll = () => Promise.allSettled([...due].map((write) => write()));

AppState.addEventListener('change', writeAll);

/** For the moment before the service's end of a sign-in closes every screen. */
export async function finishLateWrites(): Promise<void> {
  await Promise.race([writeAll(), new Promise((resolve) => setTimeout(resolve, LONGEST_WAIT_MS))]);
}

/**
 * Brings the device's copy of something that is being typed up to date: soon after `touch`, and before the
 * app or the sign-in may end. `write` does it now, and resolves when it is done.
 */
export function createLateWrite(save: () => Promise<unknown>, pauseMs = PAUSE_MS) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let last: Promise<unknown> | undefined;

  async function write(): Promise<void> {
    clearTimeout(timer);
    timer = undefined;
    due.add(write);
    const own = save().catch((error: Error) => console.warn('Not kept:', error.message));
    last = own;
    await own;
    if (last === own && !timer) due.delete(write);
  }

  return {
    write,
    touch() {
      due.add(write);
      timer ??= setTimeout(() => void write(), pauseMs);
    },
  };
}
