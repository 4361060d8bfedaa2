import { execFileSync } from 'node:child_process';
import { globSync, readFileSync } from 'node:fs';
import { createContext, runInContext } from 'node:vm';
import { demoSignIn } from '../../service/demo/demoAccount';
import { startService } from '../../service/startService';
import { expoGlobal, reactNativeModules } from './modules.mjs';
import { createScreen } from './screen.mjs';

/**
 * Runs the bundle for phones without a phone: signs in, writes a post with a file and presses many buttons. The bundle
 * gets only what the JavaScript engine of a phone has; the modules beside this file simulate the native side.
 */
const [bundle] = globSync('dist/android/_expo/static/js/android/*.js');
if (!bundle) throw new Error('No bundle. Make it first: npm run bundle:android');

const problems = [];
const tellProblem = (problem) => problems.push(problem?.stack ?? String(problem));
process.on('uncaughtException', tellProblem);
process.on('unhandledRejection', tellProblem);

const engine = createContext();
const global = runInContext('globalThis', engine);
delete global.console;
// Features that Hermes, the phone's JavaScript engine, doesn't have, or only in its newest versions.
const newer = {
  Array: ['fromAsync'],
  Intl: ['DisplayNames', 'ListFormat', 'Locale', 'PluralRules', 'RelativeTimeFormat', 'Segmenter'],
  'Iterator.prototype': ['drop', 'every', 'filter', 'find', 'flatMap', 'map', 'some', 'toArray'],
  Map: ['groupBy'],
  Object: ['groupBy'],
  Promise: ['try'],
  'Set.prototype': ['difference', 'intersection', 'isDisjointFrom', 'isSubsetOf', 'union'],
};
for (const [owner, names] of Object.entries(newer)) {
  for (const name of names) runInContext(`delete ${owner}.${name}`, engine);
}
const worklets = watchWorklets();
const called = {};
const emit = (...args) => called.RCTDeviceEventEmitter().emit(...args);
const screen = createScreen(tellProblem);
const service = await startService();
const nativeModule = reactNativeModules({ global, getBox: screen.getBox, emit });

// On a phone `setTimeout` returns a number.
const timer =
  (start) =>
  (...args) =>
    Number(start(...args));
Object.assign(global, {
  atob,
  cancelAnimationFrame: clearTimeout,
  clearInterval,
  clearTimeout,
  expo: expoGlobal({ serviceAddress: service.url, appVersion: '1.0.0', channel: 'store' }),
  nativeFabricUIManager: screen.fabric,
  nativeLoggingHook: (text, level) => level >= 3 && tellProblem(text),
  nativeModuleProxy: new Proxy({}, { get: (_, name) => nativeModule(name) }),
  queueMicrotask,
  requestAnimationFrame: timer((task) => setTimeout(() => task(performance.now()), 16)),
  RN$Bridgeless: true,
  RN$registerCallableModule: (name, module) => {
    called[name] = module;
  },
  setInterval: timer(setInterval),
  setTimeout: timer(setTimeout),
  TextEncoder,
});

async function openComposer() {
  // Waits for the community, which a new post needs: it is loaded after the posts.
  await screen.waitFor('Город у моря');
  await screen.press('Создать запись');
}

try {
  runInContext(readFileSync(bundle, 'utf8'), engine, { filename: 'bundle.js' });
  called.AppRegistry().runApplication('main', { rootTag: 1, initialProps: {} });
  await screen.type('Email', demoSignIn.email);
  await screen.type('Пароль', demoSignIn.password);
  await screen.press('Войти');
  await openComposer();
  await screen.press('Док');
  await screen.waitFor('Отчёт.pdf');
  await screen.type('Текст поста', 'Завтра ярмарка');
  // Simulates a change of the font size or language, after which Android remounts the running app.
  runInContext('RN$stopSurface(1)', engine);
  await new Promise((gone) => setTimeout(gone, 100));
  called.AppRegistry().runApplication('main', { rootTag: 11, initialProps: {} });
  await openComposer();
  await screen.waitFor('Отчёт.pdf');
  await screen.waitFor('Текст поста', 'Завтра ярмарка');
  await screen.pressAround(400);
  worklets.forEach(checkCalls);
} catch (error) {
  tellProblem(error);
}
if (problems.length > 0) {
  console.error([...new Set(problems)].slice(0, 10).join('\n\n'));
  process.exit(1);
}

// The compiler of Hermes rejects syntax and regular expressions that the phone's engine doesn't know.
const compiler = process.platform === 'darwin' ? 'osx-bin' : 'linux64-bin';
if (compiler === 'linux64-bin' && process.arch !== 'x64') {
  console.log(
    'Not checked here: whether Hermes, whose compiler needs an x64 processor, takes the bundle.',
  );
} else {
  const output = ['-emit-binary', '-out', `${bundle}.hbc`];
  execFileSync(`node_modules/hermes-compiler/hermesc/${compiler}/hermesc`, [
    '-O0',
    '-w',
    ...output,
    bundle,
  ]);
}
process.exit();

/** Returns a list that fills with the functions of the display's thread, which their compiler marks with `__initData`. */
function watchWorklets() {
  const worklets = [];
  Object.defineProperty(runInContext('Function.prototype', engine), '__initData', {
    set(value) {
      Object.defineProperty(this, '__initData', { value });
      worklets.push(this);
    },
  });
  return worklets;
}

/** Calling an ordinary function from the display's thread would end the app. */
function checkCalls({ __closure: values = [], __initData: { code } }) {
  // Worklets of the libraries check the thread before such a call.
  if (/^\(function \w*(reactNative|Gorhom)\w*_/.test(code)) return;
  const names = code.match(/let\[(.*?)\]=this\.__closure/)?.[1].split(',') ?? [];
  const calls = new Set(code.match(/(?<![\w$.])[\w$]+(?=\()/g));
  names.forEach((name, index) => {
    const value = values[index];
    if (calls.has(name) && typeof value === 'function' && !value.__workletHash)
      tellProblem(`${name}() is no worklet, but one calls it: ${code.slice(0, 300)}`);
  });
}
