const timers = [
  ...(['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] as const),
  ...(['setImmediate', 'clearImmediate', 'nextTick', 'queueMicrotask'] as const),
  ...(['requestAnimationFrame', 'cancelAnimationFrame', 'performance', 'hrtime'] as const),
];

/** So much time has passed at once, for the app and its service; what waits goes on waiting. */
export function passTime(milliseconds: number) {
  jest.useFakeTimers({ now: Date.now() + milliseconds, doNotFake: timers });
}
afterEach(() => jest.useRealTimers());
