import { passTime } from '../../service/testing/passTime';

const SPEED = 40;
const STEP_MS = 200;

type SetTimer = (run: (...args: unknown[]) => void, ms?: number, ...args: unknown[]) => unknown;

const sooner =
  (setTimer: SetTimer): SetTimer =>
  (run, ms = 0, ...args) =>
    setTimer(run, ms / SPEED, ...args);

/**
 * Waits for work that pauses for seconds, such as the check after a lost reply, forty times as fast. What was put off
 * meanwhile, such as the next attempt to load a list, still happens afterwards.
 */
export async function fastForward<T>(work: Promise<T>): Promise<T> {
  const { setTimeout, setInterval } = globalThis;
  // In steps, so that a moment in which the machine is busy doesn't end the patience of the app.
  const clock = setInterval(() => passTime(STEP_MS), STEP_MS / SPEED);
  Object.assign(globalThis, {
    setTimeout: sooner(setTimeout as SetTimer),
    setInterval: sooner(setInterval as SetTimer),
  });
  try {
    return await work;
  } finally {
    clearInterval(clock);
    Object.assign(globalThis, { setTimeout, setInterval });
    jest.useRealTimers();
  }
}
