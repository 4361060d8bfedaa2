const timers = ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] as const;
const others = [
  ...(['setImmediate', 'clearImmediate', 'nextTick', 'queueMicrotask'] as const),
  ...(['requestAnimationFrame', 'cancelAnimationFrame', 'performance', 'hrtime'] as const),
];

/** Moves the clock forward for the app and its service. Timers don't fire. */
export function passTime(milliseconds: number) {
  jest.useFakeTimers({ now: Date.now() + milliseconds, doNotFake: [...timers, ...others] });
}

/** From here on time passes only by `jest.advanceTimersByTimeAsync`; requests still work. */
export function stopClock() {
  jest.useFakeTimers({ doNotFake: others });
}
afterEach(() => jest.useRealTimers());
