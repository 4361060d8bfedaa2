import { CanceledError } from 'axios';
import { assertAccountSession, captureAccountSession } from '../session/accountSession';
import { isTemporaryFailure } from './writeOutcome';

type Polling = { everyMs: number; forMs: number; signal?: AbortSignal };

/**
 * Polls until `ask` resolves with a value; undefined when the time is up. A temporary failure is retried, any
 * other one ends the polling with its error, and so does the end of the account's session.
 */
export async function pollUntil<T>(
  ask: () => Promise<T | undefined>,
  { everyMs, forMs, signal }: Polling,
): Promise<T | undefined> {
  const session = captureAccountSession();
  const end = Date.now() + forMs;
  for (;;) {
    const answer = await ask().catch((error) => {
      if (!isTemporaryFailure(error)) throw error;
      return undefined;
    });
    assertAccountSession(session);
    if (answer !== undefined) return answer;
    // Checked before the pause, so that an app that was suspended meanwhile polls once more.
    if (Date.now() >= end) return undefined;
    await pause(everyMs, signal);
    if (signal?.aborted) throw new CanceledError('Polling ended');
    // `ask` would go out in the name of the next account.
    assertAccountSession(session);
  }
}

function pause(milliseconds: number, signal?: AbortSignal): Promise<void> {
  return new Promise((resolve) => {
    if (signal?.aborted) return resolve();
    const end = () => {
      clearTimeout(timer);
      signal?.removeEventListener('abort', end);
      resolve();
    };
    const timer = setTimeout(end, milliseconds);
    signal?.addEventListener('abort', end);
  });
}
