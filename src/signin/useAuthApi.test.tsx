/*
 * Runs useAuthApi against a test service that can hold back or refuse replies, to check which
 * sign-in wins and what the user is told. Each test starts signed out, with an account at hand to
 * sign in with. The two race tests wait until the first request has arrived before they go on,
 * since the outcome depends on that order.
 */
import { renderHook, waitFor } from '@testing-library/react-native';
import { api } from '@/core/api/api';
import { captureAccountSession } from '@/core/session/accountSession';
import { useAuth } from '@/core/session/useAuth';
import { signInTestAccount } from '@/testing/testSignIn';
import { type TestAccount, testAccount } from '../../service/testing/testAccount';
import { testService } from '../../service/testing/testService';
import { useAuthApi } from './useAuthApi';

const service = testService();
beforeEach(() => {
  // Replies arrive outside act, and React would otherwise warn about the state updates that they
  // cause.
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
});

async function signedOut() {
  const account = await signInTestAccount(service.url);
  await useAuth.getState().logout();
  const { result } = await renderHook(useAuthApi);
  return { account, signIn: result };
}

const isSent = (account: TestAccount) =>
  waitFor(async () => expect(await account.log('POST', '/auth/login')).toHaveLength(1));

test('a sign-in that arrives after the account changed neither replaces it nor complains', async () => {
  const { account, signIn } = await signedOut();
  await account.fault({ path: '/auth/login', held: 'reply' });
  // Catching at once turns the refusal into a value, so it doesn't count as unhandled while the
  // other account signs in.
  const late = signIn.current.login(account.email, account.password).catch((error) => error);
  await isSent(account);
  await signInTestAccount(service.url);
  const current = captureAccountSession();

  await account.letGo();
  expect((await late).message).toBe('Account session changed');
  expect(captureAccountSession()).toBe(current);
  await waitFor(() => expect(signIn.current).toMatchObject({ loading: false, error: null }));
});

test('of two sign-ins under way, the one begun last decides whose account opens', async () => {
  const { account, signIn } = await signedOut();
  const { result: later } = await renderHook(useAuthApi);
  const wanted = await testAccount(service.url);
  for (const each of [account, wanted]) await each.fault({ path: '/auth/login', held: 'reply' });
  const givenUp = signIn.current.login(account.email, account.password).catch(() => 'dropped');
  await isSent(account);
  const last = later.current.login(wanted.email, wanted.password);

  // The older reply is let through while the newer one is still held: it has to be dropped because
  // a later sign-in has begun, not because one has finished.
  await account.letGo();
  const outcome = await givenUp;
  await wanted.letGo();
  await last;
  expect(outcome).toBe('dropped');
  expect((await api.get('/auth/me')).data.email).toBe(wanted.email);
});

const longName = 'Введите имя покороче';
// Columns: the call, the service's reply, the general error and the errors by field. The blank ' '
// in details is passed over and the next reason is trimmed; 'Invalid email' gives way to
// 'Проверьте это поле'. After a 401, a reset keeps the text about the API key, while a login shows
// its own.
test.each([
  ['login', { status: 401 }, 'Не получилось войти. Попробуйте ещё раз', {}],
  ['reset', { status: 401 }, 'Неверный API ключ — проверьте ключ в настройках', {}],
  ['login', { status: 200, body: { access_token: 'one only' } }, /^Не получилось войти/, {}],
  [
    'login',
    { status: 422, body: { error: { details: [{ message: ' ' }, { msg: ` ${longName} ` }] } } },
    longName,
    {},
  ],
  [
    'login',
    { status: 422, body: { detail: [{ loc: ['body', 'email'], msg: longName }] } },
    longName,
    { email: longName },
  ],
  [
    'login',
    { status: 422, body: { detail: [{ loc: ['body', 'email'], msg: 'Invalid email' }] } },
    /^Не получилось войти/,
    { email: 'Проверьте это поле' },
  ],
  ['login', { status: 429, headers: { 'Retry-After': '7' } }, /подождите 7 с/, {}],
] as const)('a refused %s with %j says why', async (what, fault, text, fieldErrors) => {
  const { account, signIn } = await signedOut();
  await account.fault({ path: '/auth/*', ...fault });
  const { login, resetPassword } = signIn.current;
  await expect(
    what === 'login' ? login(account.email, 'пароль') : resetPassword(account.email, '1', 'пароль'),
  ).rejects.toThrow();
  // A plain text has to match whole, a pattern just somewhere in the message.
  const error = typeof text === 'string' ? text : expect.stringMatching(text);
  await waitFor(() => expect(signIn.current).toMatchObject({ loading: false, error, fieldErrors }));
});
