const timers = ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] as const;
const others = [
  ...(['setImmediate', 'clearImmediate', 'nextTick', 'queueMicrotask'] as const),
  ...(['requestAnimationFrame', 'cancelAnimationFrame', 'performance', 'hrtime'] as const),
];

/** So much time has passed at once, for the app and its service; what waits goes on waiting. */
export function passTime(milliseconds: number) {
  jest.useFakeTimers({ now: Date.now() + milliseconds, doNotFake: [...timers, ...others] });
}

/** From here on time passes only by `jest.advanceTimersByTimeAsync`; requests travel all the same. */
export function stopClock() {
  jest.useFakeTimers({ doNotFake: others });
}
afterEach(() => jest.useRealTimers());
