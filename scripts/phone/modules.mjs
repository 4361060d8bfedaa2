import { createHash, webcrypto } from 'node:crypto';
import { SCALE } from './layout/measureText.mjs';

/** A native module whose functions do nothing, except for the `known` ones. */
function anyModule(known) {
  const own = { getConstants: () => ({}), ...known };
  return new Proxy(own, {
    get: (_, key) =>
      key in own || typeof key !== 'string' || key === 'then' ? own[key] : () => undefined,
  });
}

/** No animations: each value keeps its initial value. */
const stillMotion = () =>
  new Proxy(
    {},
    { get: (own, name) => own[name] ?? (() => (name === 'synchronizableGetDirty' ? false : {})) },
  );

/** What the phone stores, which survives a restart of the app. */
export const createStorage = () => ({ plain: new Map(), secure: new Map(), files: new Map() });

/** Returns the native modules of React Native and its libraries by name. */
export function reactNativeModules({ global, storage: { plain }, dom, emit, display }) {
  const { width, height, letters: fontScale } = display;
  const pixels = { width: width * SCALE, height: height * SCALE };
  const window = { ...pixels, scale: SCALE, fontScale, densityDpi: 160 * SCALE };
  const constants = (value) => ({ getConstants: () => value });

  async function sendRequest(method, url, id, headers, { string, formData }) {
    const tell = (event, ...args) => emit(`didReceiveNetwork${event}`, [id, ...args]);
    const body = formData ? new FormData() : string;
    for (const part of formData ?? []) {
      const [, name, file] = /name="([^"]*)"(?:; filename="([^"]*)")?/.exec(part.headers[0][1]);
      if (part.uri) body.append(name, new File([part.uri], file, { type: part.type }));
      else body.append(name, part.string);
    }
    try {
      const reply = await fetch(url, { method, headers, body });
      tell('Response', reply.status, Object.fromEntries(reply.headers), url);
      tell('Data', await reply.text());
      emit('didCompleteNetworkResponse', [id, null, false]);
    } catch (error) {
      emit('didCompleteNetworkResponse', [id, error.message, false]);
    }
  }

  const known = {
    DeviceInfo: constants({
      Dimensions: { windowPhysicalPixels: window, screenPhysicalPixels: window },
      isEdgeToEdge: true,
    }),
    Networking: { sendRequest },
    AccessibilityInfo: { isTouchExplorationEnabled: (done) => done(true) },
    NativeDOMCxx: dom,
    NativeMicrotasksCxx: { queueMicrotask: (task) => queueMicrotask(task) },
    NativePerformanceCxx: { now: () => performance.now() },
    PlatformConstants: constants({ Version: 35, reactNativeVersion: { major: 0, minor: 88 } }),
    ReanimatedModule: {
      installTurboModule() {
        global.__reanimatedModuleProxy = stillMotion();
        return true;
      },
    },
    RNCAsyncStorage: {
      getAllKeys: (done) => done(null, [...plain.keys()]),
      multiGet: (keys, done) =>
        done(
          null,
          keys.map((key) => [key, plain.get(key) ?? null]),
        ),
      multiSet(pairs, done) {
        for (const [key, value] of pairs) plain.set(key, value);
        done(null);
      },
      multiRemove(keys, done) {
        for (const key of keys) plain.delete(key);
        done(null);
      },
    },
    RNCSafeAreaContext: constants({
      initialWindowMetrics: {
        insets: { right: 0, left: 0, ...display.bars },
        frame: { x: 0, y: 0, width, height },
      },
    }),
    ShareModule: { share: async () => ({ action: 'dismissedAction' }) },
    WorkletsModule: {
      installTurboModule() {
        global.__workletsModuleProxy = stillMotion();
        return true;
      },
    },
  };
  // Expo's modules are not here, and the storage module has other names in other builds.
  const absent = /^(EX|Expo)|^(PlatformLocalStorage|RNC_AsyncSQLiteDBStorage)$/;
  return (name) => (absent.test(name) ? null : anyModule(known[name]));
}

/** The `expo` global, with Expo's classes and native modules. */
export function expoGlobal(settings, { secure, files }) {
  class EventEmitter {
    addListener() {
      return { remove() {} };
    }
  }
  class SharedObject extends EventEmitter {}

  class FileSystemFile extends SharedObject {
    constructor(uri) {
      super();
      this.uri = uri;
    }
    validatePath() {}
    get exists() {
      return files.has(this.uri);
    }
    async digest() {
      return this.uri;
    }
    async text() {
      return files.get(this.uri);
    }
    async write(text) {
      files.set(this.uri, text);
    }
    async move(target) {
      if (!this.exists) throw new Error(`No such file: ${this.uri}`);
      files.set(target.uri, files.get(this.uri));
      files.delete(this.uri);
    }
    delete() {
      files.delete(this.uri);
    }
  }
  class FileSystemDirectory extends SharedObject {
    constructor(uri) {
      super();
      this.uri = uri.replace(/\/*$/, '/');
    }
    validatePath() {}
    create() {}
  }

  const known = {
    ExpoCrypto: {
      digestStringAsync: async (_, text) => createHash('sha256').update(text).digest('hex'),
      getRandomValues: (array) => webcrypto.getRandomValues(array),
    },
    ExpoCryptoAES: { EncryptionKey: SharedObject, SealedData: SharedObject },
    ExpoFetchModule: { NativeRequest: SharedObject, NativeResponse: SharedObject },
    ExpoDocumentPicker: {
      async getDocumentAsync() {
        const uri = 'file:///cache/1.pdf';
        files.set(uri, 'Отчёт');
        const document = { uri, name: 'Отчёт.pdf', mimeType: 'application/pdf', size: 5 };
        return { canceled: false, assets: [document] };
      },
    },
    ExpoNavigationBar: { setHidden: async () => {}, setStyle: async () => {} },
    ExpoNotificationPermissionsModule: {
      getPermissionsAsync: async () => ({ status: 'denied' }),
      requestPermissionsAsync: async () => ({ status: 'denied' }),
    },
    ExpoNotificationsEmitter: { getLastNotificationResponse: () => null },
    ExponentConstants: { manifest: JSON.stringify({ extra: settings }) },
    ExpoSecureStore: {
      getValueWithKeyAsync: async (key) => secure.get(key) ?? null,
      setValueWithKeyAsync: async (value, key) => void secure.set(key, value),
      deleteValueWithKeyAsync: async (key) => void secure.delete(key),
    },
    ExpoSharing: { getSharedPayloads: () => [] },
    FileSystem: {
      cacheDirectory: 'file:///cache/',
      documentDirectory: 'file:///documents/',
      FileSystemDirectory,
      FileSystemFile,
    },
  };
  const absent = new Set(['ExpoGo', 'ExpoObserve', 'ExpoUpdates', 'NativeModulesProxy']);
  const silent = () => Promise.resolve();
  // Unknown async functions never resolve; other unknown properties are undefined.
  const getModule = (name) =>
    new Proxy(Object.assign(new EventEmitter(), known[name]), {
      get: (module, key) => module[key] ?? (/Async$/.test(String(key)) ? silent : undefined),
    });
  return {
    EventEmitter,
    NativeModule: EventEmitter,
    SharedObject,
    SharedRef: SharedObject,
    getViewConfig: () => ({ validAttributes: {}, directEventTypes: {} }),
    modules: new Proxy({}, { get: (_, name) => (absent.has(name) ? undefined : getModule(name)) }),
  };
}
