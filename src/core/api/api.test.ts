import { isCancel } from 'axios';
import { startTestApp } from '@/testing/testApp';
import { startService } from '../../../service/startService';
import { stopClock } from '../../../service/testing/passTime';
import { testAccount } from '../../../service/testing/testAccount';
import { testService } from '../../../service/testing/testService';

const service = testService();
beforeEach(() => {
  testDevice.secure.clear();
  testDevice.plain.clear();
});

async function signedIn(address = service.url) {
  const account = await testAccount(address);
  const app = startTestApp(address);
  await app.useAuth.getState().setTokens(account.accessToken, account.refreshToken);
  return { account, app };
}

const isRateLimitPaused = () =>
  (require('./rateLimit') as typeof import('./rateLimit')).isRateLimitPaused();

async function until(isSo: () => boolean) {
  while (!isSo()) await new Promise(setImmediate);
}

const failure = (promise: Promise<unknown>) =>
  promise.then(
    () => {
      throw new Error('It should have failed');
    },
    (error) => error,
  );

test('twenty requests with an expired token share one refresh and all succeed', async () => {
  const { account, app } = await signedIn();
  await account.expireAccessToken();
  // The slow requests get their 401 only after the refresh has ended.
  await account.fault({ path: '/settings', times: 3, held: 'request' });

  const requests = Array.from({ length: 20 }, (_, i) =>
    i % 5 ? app.api.get('/settings') : app.api.post('/notes', { text: `${i}` }),
  );
  await until(() => app.useAuth.getState().accessToken !== account.accessToken);
  await account.letGo();
  const replies = await Promise.all(requests);

  expect(replies.every(({ status }) => status < 300)).toBe(true);
  expect(await account.log('POST', '/auth/refresh')).toHaveLength(1);
  const notes = await account.request<{ items: { text: string }[] }>('GET', '/notes');
  expect(notes.items.map(({ text }) => text).sort()).toEqual(['0', '10', '15', '5']);
});

test('a reply for an account that was left reaches nobody', async () => {
  const { account, app } = await signedIn();
  const next = await testAccount(service.url);
  await account.fault(
    { path: '/settings', held: 'reply' },
    { path: '/notes', held: 'reply', status: 401 },
    { path: '/notes', held: 'reply', status: 429 },
  );
  const late = [app.api.get('/settings'), app.api.get('/notes'), app.api.get('/notes')].map(
    failure,
  );
  while ((await account.log()).length < 3);

  await app.useAuth.getState().setTokens(next.accessToken, next.refreshToken);
  await account.letGo();

  expect((await Promise.all(late)).map(isCancel)).toEqual([true, true, true]);
  expect(await account.log('POST', '/auth/refresh')).toHaveLength(0);
  expect(isRateLimitPaused()).toBe(false);
  await app.api.get('/settings');
  expect(app.useAuth.getState().accessToken).toBe(next.accessToken);
});

test('a 429 holds every load back for the time it names, and no write', async () => {
  const { account, app } = await signedIn();
  const refusal = { status: 429, headers: { 'Retry-After': '60' } };
  await account.fault(
    { path: '/settings', ...refusal },
    { path: '/notes', method: 'POST', ...refusal },
  );

  const sent = async () => (await account.log()).map(({ method, path }) => `${method} ${path}`);
  stopClock();

  const refused = app.api.get('/settings');
  await until(isRateLimitPaused);
  const write = await failure(app.api.post('/notes', { text: 'раз' }));
  expect(write.response.status).toBe(429);
  const later = app.api.get('/notes');
  await jest.advanceTimersByTimeAsync(59_000);
  expect(await sent()).toEqual(['GET /settings', 'POST /notes']);

  await jest.advanceTimersByTimeAsync(2000);
  await Promise.all([refused, later]);
  expect((await sent()).slice(2).sort()).toEqual(['GET /notes', 'GET /settings']);
});

test('a JSON text is a reply like any other, and a web page is none', async () => {
  const { account, app } = await signedIn();
  await account.fault(
    { path: '/notes', status: 200, body: 'ok' },
    { path: '/notes', status: 200, html: 'ok' },
  );
  expect((await app.api.post('/notes', { text: 'раз' })).data).toBe('ok');
  expect((await failure(app.api.post('/notes', { text: 'два' }))).response).toBeUndefined();
});

test.each([
  [{ status: 401 }, false],
  [{ status: 422 }, false],
  [{ status: 403, body: '<html>Войдите в сеть</html>' }, true],
  [{ status: 408 }, true],
  [{ status: 429 }, true],
  [{ status: 500 }, true],
  [{ lost: 'request' as const }, true],
])('a refresh that ends with %j: still signed in %s', async (end, stays) => {
  const { account, app } = await signedIn();
  await account.expireAccessToken();
  await account.fault({ path: '/auth/refresh', ...end });

  const error = await failure(app.api.get('/settings'));

  expect(app.useAuth.getState().isAuthenticated).toBe(stays);
  expect(stays ? error.response.status : isCancel(error)).toBe(stays ? 401 : true);
});

test.each([
  ['an own server set on this device', 'server_config_override', 0],
  ['another address of the service', '@server_connection', 1],
])('%s that does not answer: what the default address gets', async (_, key, loads) => {
  const gone = await startService();
  const account = await testAccount(service.url);
  const { hostname, port } = new URL(gone.url);
  // The trailing dot makes it another host name, because "localhost" counts as the phone itself.
  const host = `http://${hostname}.:${port}`;
  const stored = key.startsWith('@') ? { backend_host: host, backend_port: 1 } : { url: gone.url };
  (key.startsWith('@') ? testDevice.plain : testDevice.secure).set(key, JSON.stringify(stored));
  const app = startTestApp(service.url);
  await app.useAuth.getState().setTokens(account.accessToken, account.refreshToken);
  await gone.close();

  const load = await app.api.get('/settings').catch((error) => error);
  expect(load.status).toBe(loads ? 200 : undefined);
  await failure(app.api.post('/notes', { text: 'чужое' }));
  await failure(app.api.get('/team/state'));
  expect(await account.log()).toHaveLength(loads);
  expect(await app.resolveBaseUrl()).not.toBe(service.url);
});

test('the headers tell the app, the platform and the shape of bots it knows', async () => {
  const { account, app } = await signedIn();
  await app.api.get('/settings', { headers: { Authorization: 'Bearer other' } });
  await app.api.get('/notes', { params: { settings: 1 } });
  const [settings, notes] = await account.log();
  expect(settings?.headers).toMatchObject({
    authorization: `Bearer ${account.accessToken}`,
    'x-app-version': '1.2.3',
    'x-platform': 'android',
    'x-bot-schema': '2',
  });
  expect(notes?.headers).not.toHaveProperty('x-bot-schema');
});

test('what is typed while the service ends the sign-in is stored to the last letter', async () => {
  const { account, app } = await signedIn();
  const { createAutosaveTimer } =
    require('../session/autosaveTimer') as typeof import('../session/autosaveTimer');
  const typed = ['К', 'Ки', 'Кино'];
  const stored: (string | undefined)[] = [];
  const draft = createAutosaveTimer(async () => {
    if (app.useAuth.getState().isAuthenticated) stored.push(typed.shift());
    if (typed.length > 0) draft.saveSoon();
  });
  draft.saveSoon();
  await account.fault({ path: '/settings', status: 401 }, { path: '/auth/refresh', status: 401 });
  await failure(app.api.get('/settings'));
  expect(app.useAuth.getState().isAuthenticated).toBe(false);
  expect(stored).toEqual(['К', 'Ки', 'Кино']);
});

test('a form arrives as a form, also when it is sent again after a refresh', async () => {
  const { account, app } = await signedIn();
  await account.expireAccessToken();
  const form = new FormData();
  form.append('message', 'Не открывается стена');
  form.append('category', 'bug');
  expect((await app.api.post('/feedback/submit', form)).data).toEqual({ ok: true });
});
