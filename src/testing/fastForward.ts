const STEP_MS = 200;

/** Waits for work that pauses for seconds, such as the check after a lost reply, forty times as fast. */
export async function fastForward<T>(work: Promise<T>): Promise<T> {
  let isRunning = true;
  const end = () => {
    isRunning = false;
  };
  work.then(end, end);
  const { setTimeout: pause } = globalThis;
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask'] });
  while (isRunning) {
    jest.advanceTimersByTime(STEP_MS);
    await new Promise((resolve) => pause(resolve, STEP_MS / 40));
  }
  jest.useRealTimers();
  return work;
}
