import axios from 'axios';
import { testAccount } from './testing/testAccount';
import { testService } from './testing/testService';

const service = testService();

const http = axios.create({ validateStatus: () => true });
const bearer = (token: string) => ({ headers: { Authorization: `Bearer ${token}` } });

test('a refresh token works once, and its successor goes on', async () => {
  const account = await testAccount(service.url);
  const refresh = (refresh_token: string) =>
    http.post(`${service.url}/api/v1/auth/refresh`, { refresh_token });

  await account.expireAccessToken();
  const me = `${service.url}/api/v1/auth/me`;
  expect((await http.get(me, bearer(account.accessToken))).status).toBe(401);

  const first = await refresh(account.refreshToken);
  expect((await refresh(account.refreshToken)).status).toBe(401);
  expect((await http.get(me, bearer(first.data.access_token))).data.email).toBe(account.email);
  expect((await refresh(first.data.refresh_token)).status).toBe(200);
});

test('faults strike the named requests of one account, as often as asked', async () => {
  const [struck, other] = await Promise.all([testAccount(service.url), testAccount(service.url)]);
  const me = (account: typeof struck) =>
    http.get(`${service.url}/api/v1/auth/me`, bearer(account.accessToken));
  await struck.fault(
    { path: '/auth/*', status: 429, headers: { 'Retry-After': '7' }, body: { detail: 'Тише' } },
    { method: 'POST', path: '/auth/logout-all', lost: 'reply' },
  );

  const refused = await me(struck);
  expect([refused.status, refused.headers['retry-after'], refused.data]).toEqual([
    429,
    '7',
    { detail: 'Тише' },
  ]);
  expect((await me(struck)).status).toBe(200);
  expect((await me(other)).status).toBe(200);

  const lost = http.post(`${service.url}/api/v1/auth/logout-all`, null, bearer(struck.accessToken));
  await expect(lost).rejects.toThrow('socket hang up');
  expect((await me(struck)).status).toBe(401);
  expect((await struck.log('GET', '/auth/me')).map(({ status }) => status)).toEqual([
    429, 200, 401,
  ]);
});
