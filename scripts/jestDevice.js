// The simulated phone of a test. It survives jest.resetModules(), as a phone's storage survives a restart of the app.
global.testDevice = {
  secure: new Map(),
  plain: new Map(),
  files: new Map(),
  notices: [],
  noticeTaps: new Set(),
  launchTap: null,
  clipboard: '',
};

jest.mock('expo-secure-store', () => {
  const { secure } = global.testDevice;
  const check = (key) => {
    if (!/^[\w.-]+$/.test(key)) throw new Error(`Invalid key provided to SecureStore: ${key}`);
    return key;
  };
  return {
    getItemAsync: async (key) => secure.get(check(key)) ?? null,
    setItemAsync: async (key, value) => void secure.set(check(key), value),
    deleteItemAsync: async (key) => void secure.delete(check(key)),
  };
});

jest.mock('@react-native-async-storage/async-storage', () => {
  const { plain } = global.testDevice;
  return {
    getItem: async (key) => {
      const value = plain.get(key) ?? null;
      // Android writes such a value, but can't read it again.
      if (value?.length > 2 ** 21) throw new Error('Row too big to fit into CursorWindow');
      return value;
    },
    setItem: async (key, value) => void plain.set(key, value),
    removeItem: async (key) => void plain.delete(key),
    getAllKeys: async () => [...plain.keys()],
  };
});

jest.mock('expo-file-system', () => {
  const { files } = global.testDevice;
  const md5 = (text) => require('node:crypto').createHash('md5').update(text).digest('hex');
  // Identified by its name in a folder or, like a picked file, by its whole URI.
  class File {
    constructor(...parts) {
      this.name = parts.at(-1);
      this.uri = this.name;
    }
    get exists() {
      return files.has(this.name);
    }
    async digest() {
      if (!this.exists) throw new Error(`No such file: ${this.name}`);
      return md5(files.get(this.name));
    }
    async text() {
      return files.get(this.name);
    }
    async write(text) {
      files.set(this.name, text);
    }
    async copy(to) {
      if (!this.exists) throw new Error(`No such file: ${this.name}`);
      files.set(to.name, files.get(this.name));
    }
    async move(to) {
      await this.copy(to);
      this.delete();
    }
    delete() {
      files.delete(this.name);
    }
  }
  class Directory {
    exists = true;
    create() {}
    delete() {}
    // The files that the app has stored are named by their ids; all others have an extension or a whole URI.
    list() {
      return [...files.keys()].filter((name) => !/[.:]/.test(name)).map((name) => new File(name));
    }
  }
  return { File, Directory, Paths: { cache: { uri: 'file:///cache/' }, document: {} } };
});

jest.mock('expo-crypto', () => ({
  ...jest.requireActual('expo-crypto'),
  digestStringAsync: async (_algorithm, text) =>
    require('node:crypto').createHash('sha256').update(text).digest('hex'),
}));

jest.mock('expo-clipboard', () => ({
  hasStringAsync: async () => global.testDevice.clipboard !== '',
  getStringAsync: async () => global.testDevice.clipboard,
  setStringAsync: async (text) => {
    global.testDevice.clipboard = text;
    return true;
  },
}));

jest.mock('expo-notifications', () => ({
  AndroidImportance: { HIGH: 6 },
  setNotificationHandler: () => {},
  setNotificationChannelAsync: async () => null,
  getPermissionsAsync: async () => ({ status: 'granted' }),
  requestPermissionsAsync: async () => ({ status: 'granted' }),
  scheduleNotificationAsync: async ({ content }) => void global.testDevice.notices.push(content),
  dismissAllNotificationsAsync: async () => void global.testDevice.notices.splice(0),
  addNotificationResponseReceivedListener: (listener) => {
    global.testDevice.noticeTaps.add(listener);
    return { remove: () => global.testDevice.noticeTaps.delete(listener) };
  },
  getLastNotificationResponse: () => global.testDevice.launchTap,
  clearLastNotificationResponse: () => {
    global.testDevice.launchTap = null;
  },
}));
