import { logFailure } from '@/core/errors/localLog';

const TIMEOUT_MS = 5000;
const running = new Set<Promise<unknown>>();

/**
 * Tracks a deletion that belongs to a sign-out. If the app is killed before it ends, the next start repeats the
 * whole sign-out.
 */
export function cleanUp(what: string, work: Promise<unknown>): void {
  const done = work
    .catch((error: Error) => logFailure(`${what} not deleted:`, error))
    .finally(() => running.delete(done));
  running.add(done);
}

/** Waits for all of them, but not for longer than five seconds. */
export async function finishCleanUp(): Promise<void> {
  const timeout = new Promise((resolve) => setTimeout(resolve, TIMEOUT_MS));
  await Promise.race([Promise.all(running), timeout]);
}
