import { CanceledError } from 'axios';
import { assertAccountSession, captureAccountSession } from '../session/accountSession';
import { isOutcomeUnknown } from './outcome';

type Polling = { everyMs: number; forMs: number; signal?: AbortSignal };

/**
 * Asks again and again until there is an answer; none when the time is up. A question without a
 * reply is asked again, a refused one ends it with the refusal. It ends with the account's session too.
 */
export async function pollUntil<T>(
  ask: () => Promise<T | undefined>,
  { everyMs, forMs, signal }: Polling,
): Promise<T | undefined> {
  const session = captureAccountSession();
  const end = Date.now() + forMs;
  for (;;) {
    const answer = await ask().catch((error) => {
      if (!isOutcomeUnknown(error)) throw error;
      return undefined;
    });
    assertAccountSession(session);
    if (answer !== undefined) return answer;
    // Looked at before the pause: an app that was asleep meanwhile still asks once more.
    if (Date.now() >= end) return undefined;
    await pause(everyMs, signal);
    if (signal?.aborted) throw new CanceledError('Polling ended');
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
