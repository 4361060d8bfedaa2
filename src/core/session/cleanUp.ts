const LONGEST_WAIT = 5000;
const running = new Set<Promise<unknown>>();

/** Deletes something of the account just left. Cut off by the app's end, the sign-out does it all anew at the next start. */
export function cleanUp(what: string, work: Promise<unknown>): void {
  const done = work
    .catch((error: Error) => console.warn(`${what} not deleted:`, error.message))
    .finally(() => running.delete(done));
  running.add(done);
}

export async function finishCleanUp(): Promise<void> {
  const patience = new Promise((resolve) => setTimeout(resolve, LONGEST_WAIT));
  await Promise.race([Promise.all(running), patience]);
}
