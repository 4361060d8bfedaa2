import { startTestApp } from '@/testing/testApp';
import { testAccount } from '../../../service/testing/testAccount';
import { testService } from '../../../service/testing/testService';

const service = testService();
beforeEach(() => {
  testDevice.secure.clear();
  testDevice.plain.clear();
});

const deviceText = () => JSON.stringify([[...testDevice.secure], [...testDevice.plain]]);

test('a sign-in and its session survive a restart, renewed tokens included', async () => {
  const account = await testAccount(service.url);
  const first = startTestApp(service.url);
  await first.useAuth.getState().setTokens(account.accessToken, account.refreshToken);
  await account.expireAccessToken();
  await first.api.get('/settings');

  const second = startTestApp(service.url);
  await second.useAuth.getState().hydrate();

  expect(second.useAuth.getState().isAuthenticated).toBe(true);
  expect(second.captureAccountSession().id).toBe(first.captureAccountSession().id);
  expect((await second.api.get('/settings')).status).toBe(200);
  expect(await account.log('POST', '/auth/refresh')).toHaveLength(1);
});

test('signing out leaves none of the account’s records or keys on the device', async () => {
  const account = await testAccount(service.url);
  const app = startTestApp(service.url);
  await app.useAuth.getState().setTokens(account.accessToken, account.refreshToken);
  const { persister, queryClient } = app.cache.getSessionCache();
  const { id } = app.captureAccountSession();
  const save = () =>
    persister.persistClient({
      buster: '',
      timestamp: Date.now(),
      clientState: { mutations: [], queries: [{ state: { data: 'КЛЮЧ' } } as never] },
    });
  await save();
  await persister.flush();
  await app.setSecureItem(app.accountStorageKey('@settings_cache'), 'КЛЮЧ');
  testDevice.plain.set(app.accountStorageKey('@active_group_id'), '187320455');
  queryClient.setQueryData(['settings'], 'КЛЮЧ');
  expect(deviceText()).toContain('КЛЮЧ');

  await save();
  await app.useAuth.getState().logout();
  await save();
  await persister.flush();

  expect(deviceText()).not.toMatch(new RegExp(`КЛЮЧ|${id}|${account.refreshToken}`));
  expect(queryClient.getQueryCache().getAll()).toEqual([]);
  const next = startTestApp(service.url);
  await next.useAuth.getState().hydrate();
  expect(next.useAuth.getState()).toMatchObject({ isLoading: false, isAuthenticated: false });
});

test('a sign-out overtakes the storing of the sign-in before it', async () => {
  const app = startTestApp(service.url);
  const signIn = app.useAuth.getState().setTokens('access', 'refresh');
  const signOut = app.useAuth.getState().logout();
  await expect(signIn).rejects.toThrow('Account session changed');
  await signOut;
  expect(deviceText()).not.toContain('refresh');
});

test('a sign-out is whole although something that hears of it fails', async () => {
  const app = startTestApp(service.url);
  const { onSignedOut } = require('./signInEvents') as typeof import('./signInEvents');
  jest.spyOn(console, 'warn').mockImplementationOnce(() => {});
  onSignedOut(() => {
    throw new Error('сбой');
  });
  await app.useAuth.getState().setTokens('access', 'refresh');
  await app.useAuth.getState().logout();
  expect(deviceText()).not.toContain('refresh');
});

test.each([
  ['one older item alone', { auth_access_token: 'a' }, false],
  ['both older items', { auth_access_token: 'a', auth_refresh_token: 'r' }, true],
  [
    'a record without its session',
    {
      auth_session_v2: '{"accessToken":"a","refreshToken":"r","cacheSessionId":""}',
      auth_access_token: 'a',
      auth_refresh_token: 'r',
    },
    false,
  ],
  ['a broken record', { auth_session_v2: '{' }, false],
])('start with %s', async (_name, stored, signedIn) => {
  for (const [key, value] of Object.entries(stored)) testDevice.secure.set(key, value);
  const app = startTestApp(service.url);
  await app.useAuth.getState().hydrate();
  const { isAuthenticated, isLoading, cacheSessionId } = app.useAuth.getState();
  expect([isAuthenticated, isLoading]).toEqual([signedIn, false]);
  expect(cacheSessionId).toBe(app.captureAccountSession().id);
  if (!signedIn) expect([...testDevice.secure.keys()]).toEqual(Object.keys(stored));
  else expect([...testDevice.secure.keys()]).toEqual(['auth_session_v2']);
});

test('unsaved work outlives a sign-in that the service ends, and goes with a chosen sign-out', async () => {
  const account = await testAccount(service.url);
  const again = () =>
    account.request<{ access_token: string }>('POST', '/auth/login', {
      email: account.email,
      password: account.password,
    });
  const app = startTestApp(service.url);
  const { createAutosaveTimer } = require('./autosaveTimer') as typeof import('./autosaveTimer');
  const { getDraftKey, beforeDeletingDrafts } =
    require('./draftKeys') as typeof import('./draftKeys');
  (require('./accountServices') as typeof import('./accountServices')).startAccountServices();
  const { setTokens, logout } = app.useAuth.getState();
  await setTokens(account.accessToken, account.refreshToken);
  const key = getDraftKey('draft');
  const words = () => (app.useAuth.getState().isAuthenticated ? 'последние слова' : 'поздно');
  createAutosaveTimer(async () => testDevice.plain.set(key, words())).saveSoon();

  await account.expireAccessToken();
  await account.fault({ path: '/auth/refresh', status: 401 });
  await app.api.get('/settings').catch(() => {});
  expect(app.useAuth.getState()).toMatchObject({ isAuthenticated: false, isSignInEnded: true });

  const next = startTestApp(service.url);
  await next.useAuth.getState().hydrate();
  expect(next.useAuth.getState().isSignInEnded).toBe(true);

  await setTokens((await again()).access_token, 'refresh');
  expect(app.useAuth.getState().isSignInEnded).toBe(false);
  expect(getDraftKey('draft')).toBe(key);
  expect(testDevice.plain.get(key)).toBe('последние слова');

  testDevice.plain.set('unsaved:draft:t:other', 'чужое');
  testDevice.notices.push({ title: 'Новое сообщение', body: 'Анна: привет' });
  const cleaned = jest.fn(async () => expect(testDevice.plain.has(key)).toBe(true));
  beforeDeletingDrafts(cleaned);
  await logout();
  await new Promise((resolve) => setTimeout(resolve, 10));
  expect(cleaned).toHaveBeenCalledWith([key]);
  expect([...testDevice.plain.values()]).toEqual(['чужое']);
  expect(testDevice.notices).toEqual([]);
});

test('notices and pictures outlive a sign-in that the service ends, but only for the same account', async () => {
  const [anna, oleg] = [await testAccount(service.url), await testAccount(service.url)];
  const app = startTestApp(service.url);
  const { Image } = require('expo-image') as typeof import('expo-image');
  const clearDiskCache = jest.spyOn(Image, 'clearDiskCache').mockResolvedValue(true);
  jest.spyOn(Image, 'clearMemoryCache').mockResolvedValue(true);
  (require('./accountServices') as typeof import('./accountServices')).startAccountServices();
  const { setTokens, logout } = app.useAuth.getState();
  const cleared = async () => {
    await new Promise((resolve) => setTimeout(resolve, 10));
    return [testDevice.notices.length, clearDiskCache.mock.calls.length];
  };
  testDevice.notices.push({ title: 'Новое сообщение', body: 'Анна: привет' });
  for (const [account, expected] of [
    [anna, [1, 0]],
    [anna, [1, 0]],
    [oleg, [0, 1]],
  ] as const) {
    await setTokens(account.accessToken, account.refreshToken);
    expect(await cleared()).toEqual(expected);
    await logout({ isForced: true });
  }
});

test('a sign-out that the end of the app cut off is finished at the next start', async () => {
  const account = await testAccount(service.url);
  const app = startTestApp(service.url);
  await app.useAuth.getState().setTokens(account.accessToken, account.refreshToken);
  const { getDraftKey } = require('./draftKeys') as typeof import('./draftKeys');
  const left = new Map([
    [getDraftKey('draft'), 'черновик'],
    [app.accountStorageKey('@active_group_id'), '187320455'],
  ]);
  await app.setSecureItem(app.accountStorageKey('@settings_cache'), 'КЛЮЧ');
  for (const [key, value] of left) testDevice.plain.set(key, value);
  // Plays a killed app: from here on nothing more is deleted.
  const [secure, plain] = [testDevice.secure, testDevice.plain].map((store) => new Map(store));
  void app.useAuth.getState().logout();
  let noted = '';
  for (let turns = 0; turns < 500 && !noted.includes('"unfinishedSignOut"'); turns++) {
    await Promise.resolve();
    noted = testDevice.secure.get('auth_session_v2') ?? '';
  }
  await new Promise((resolve) => setTimeout(resolve, 20));
  for (const [key, value] of plain ?? []) testDevice.plain.set(key, value);
  for (const [key, value] of secure ?? []) testDevice.secure.set(key, value);
  testDevice.secure.set('auth_session_v2', noted);

  const next = startTestApp(service.url);
  (require('./accountServices') as typeof import('./accountServices')).startAccountServices();
  await next.useAuth.getState().hydrate();
  expect(next.useAuth.getState()).toMatchObject({ isLoading: false, isAuthenticated: false });
  expect([...testDevice.secure, ...testDevice.plain]).toEqual([]);
});
