import type { GenericAbortSignal } from 'axios';
import { subscribeAccountSession } from '../session/accountSession';

/** VK's limit for a user's key. The service and the user's other devices use the same key. */
const CALLS_PER_SECOND = 3;
/** A little longer than a second, because not all calls take equally long to VK. */
const SECOND_MS = 1100;

type Turn = { begin: () => void; signal: GenericAbortSignal | undefined };

function createTurns() {
  let free = CALLS_PER_SECOND;
  const waiting: Turn[] = [];

  function giveTurns() {
    while (free > 0 && waiting.length > 0) {
      const { begin, signal } = waiting.shift() as Turn;
      begin();
      // A cancelled call isn't sent.
      if (signal?.aborted) continue;
      free -= 1;
      setTimeout(() => {
        free += 1;
        giveTurns();
      }, SECOND_MS);
    }
  }

  return (signal: GenericAbortSignal | undefined) =>
    new Promise<void>((begin) => {
      waiting.push({ begin, signal });
      giveTurns();
    });
}

let takeTurn = createTurns();
// The next account has a key of its own.
subscribeAccountSession(() => {
  takeTurn = createTurns();
});

/** Resolves when a call with the user's key may be sent: at once, unless three were sent within the last second. */
export const waitForVkTurn = (signal?: GenericAbortSignal) => takeTurn(signal);
