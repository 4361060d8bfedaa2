/** What `__RUNTIME_KIND` says on the display's thread; the app's own has 1. */
const DISPLAY = 2;

/**
 * Lets the functions of the display's thread run where the app runs, so that animations and sheets move. `screen` takes
 * the styles that they change. Returns a function that adapts the exports of each module that has run.
 */
export function runWorklets(global, screen) {
  const runAs = (kind, task) => {
    const before = global.__RUNTIME_KIND;
    global.__RUNTIME_KIND = kind;
    try {
      return task();
    } finally {
      global.__RUNTIME_KIND = before;
    }
  };
  const nextFrame = (task) => {
    const kind = global.__RUNTIME_KIND;
    return Number(setTimeout(() => runAs(kind, () => task(performance.now())), 16));
  };
  const same = (value) => value;
  Object.assign(global, {
    __serializer: same,
    _getAnimationTimestamp: () => performance.now(),
    _maybeFlushUIUpdatesQueue() {},
    _updateProps(changes) {
      for (const { shadowNodeWrapper, updates } of changes) {
        screen.animate(shadowNodeWrapper, updates);
      }
    },
    requestAnimationFrame: nextFrame,
    requestAnimationFrameFinalizer: nextFrame,
  });

  // What prepares the other thread must not change this one.
  const isSetUp = ({ __initData }) => /reactNativeWorklets_initializers/.test(__initData?.code);
  const run = (worklet, ...args) =>
    isSetUp(worklet) ? undefined : runAs(DISPLAY, () => worklet(...args));
  const schedule = (worklet, ...args) => queueMicrotask(() => run(worklet, ...args));
  const scheduleOnRN = (task, args = []) => queueMicrotask(() => runAs(1, () => task(...args)));
  const api = {
    createSerializable: same,
    makeShareable: same,
    scheduleOnUI: schedule,
    runOnUI:
      (worklet) =>
      (...args) =>
        schedule(worklet, ...args),
    runOnUISync: run,
    createShareable(_id, value, { hostDecorator = same } = {}) {
      const set = (next) => {
        shareable.value = typeof next === 'function' ? next(shareable.value) : next;
      };
      const get = () => shareable.value;
      const shareable = hostDecorator({ isHost: true, value });
      return Object.assign(shareable, { getSync: get, setAsync: set, setSync: set });
    },
    createSynchronizable(value) {
      const get = () => value;
      const set = (next) => {
        value = next;
      };
      return {
        getBlocking: get,
        getDirty: get,
        setBlocking: set,
        setDirty: set,
        lock() {},
        unlock() {},
      };
    },
  };

  return (exports) => {
    if (global.__workletsModuleProxy) global.__workletsModuleProxy.scheduleOnRN = scheduleOnRN;
    for (const name of Object.keys(api)) {
      if (Object.getOwnPropertyDescriptor(exports, name)?.writable) exports[name] = api[name];
    }
  };
}
