import { subscribeAccountSession } from '../session/accountSession';

/** VK's limit for a user's key. The service and the user's other devices use the same key. */
const CALLS_PER_SECOND = 3;
/** A little longer than a second, because not all calls take equally long to VK. */
const SECOND_MS = 1100;

/** When the latest calls were sent, or will be. */
let turns: number[] = [];

// The next account has a key of its own.
subscribeAccountSession(() => {
  turns = [];
});

/** Resolves when a call with the user's key may be sent: at once, unless three were sent within the last second. */
export async function waitForVkTurn(): Promise<void> {
  // Read from the clock, and not kept by timers: they stand still in the background, where photos are still uploaded.
  const now = performance.now();
  const turn = Math.max(now, (turns.at(-CALLS_PER_SECOND) ?? -SECOND_MS) + SECOND_MS);
  turns = [...turns, turn].slice(-CALLS_PER_SECOND);
  if (turn > now) await new Promise((resolve) => setTimeout(resolve, turn - now));
}
