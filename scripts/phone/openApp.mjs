import { runInContext } from 'node:vm';
import { watchModules } from './countModules.mjs';
import { createPhoneEngine } from './hermes';
import { expoGlobal, reactNativeModules } from './modules.mjs';
import { runWorklets } from './runWorklets.mjs';
import { createScreen } from './screen.mjs';

// On a phone `setTimeout` returns a number.
const timer =
  (start) =>
  (...args) =>
    Number(start(...args));

/** In points. `letters` is the font size in the phone's settings, `bars` the room that its own bars take. */
const commonDisplay = { width: 360, height: 800, letters: 1, bars: { top: 32, bottom: 24 } };

/**
 * Opens the app of the bundle `code` in an engine that has only what a phone's has. `storage` is what earlier starts
 * have stored; `isStarted` tells by the screen when to stop counting the modules that have run.
 */
export function openApp(
  code,
  { storage, address, tellProblem, display = commonDisplay, isStarted = () => false },
) {
  const { engine, global } = createPhoneEngine();
  const worklets = watchWorklets(engine);
  let startModules;
  const screen = createScreen({
    tellProblem,
    display,
    onCommit() {
      if (isStarted(screen)) startModules ??= [...modules];
    },
  });
  const modules = watchModules(global, runWorklets(global, screen));
  const called = {};
  const emit = (...args) => called.RCTDeviceEventEmitter().emit(...args);
  const nativeModule = reactNativeModules({ global, storage, dom: screen.dom, emit, display });
  const settings = { serviceAddress: address, appVersion: '1.0.0', channel: 'store' };

  Object.assign(global, {
    atob,
    cancelAnimationFrame: clearTimeout,
    clearInterval,
    clearTimeout,
    expo: expoGlobal(settings, storage),
    nativeFabricUIManager: screen.fabric,
    nativeLoggingHook: (text, level) => level >= 3 && tellProblem(text),
    nativeModuleProxy: new Proxy({}, { get: (_, name) => nativeModule(name) }),
    queueMicrotask,
    RN$Bridgeless: true,
    RN$registerCallableModule: (name, module) => {
      called[name] = module;
    },
    setInterval: timer(setInterval),
    setTimeout: timer(setTimeout),
    TextEncoder,
  });

  const show = (rootTag) =>
    called.AppRegistry().runApplication('main', { rootTag, initialProps: {} });
  runInContext(code, engine, { filename: 'bundle.js' });
  show(1);
  return {
    screen,
    worklets,
    getStartModules: () => startModules,
    pressBack: () => emit('hardwareBackPress'),
    close: () => runInContext('RN$stopSurface(1)', engine),
    /** What Android does after a change of the font size or the language. */
    async remount() {
      runInContext('RN$stopSurface(1)', engine);
      await new Promise((gone) => setTimeout(gone, 100));
      show(11);
    },
  };
}

/** Returns a list that fills with the functions of the display's thread, which their compiler marks with `__initData`. */
function watchWorklets(engine) {
  const worklets = [];
  Object.defineProperty(runInContext('Function.prototype', engine), '__initData', {
    set(value) {
      Object.defineProperty(this, '__initData', { value });
      worklets.push(this);
    },
  });
  return worklets;
}
