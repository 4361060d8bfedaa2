import { waitFor } from '@testing-library/react-native';
import { fastForward } from '@/testing/fastForward';
import { startTestApp } from '@/testing/testApp';
import { type TestAccount, testAccount } from '../../../service/testing/testAccount';
import { testService } from '../../../service/testing/testService';

const service = testService();

function startApp() {
  const app = startTestApp(service.url);
  const notifications = require('@/platform/notifications');
  const getPushToken = jest.spyOn(notifications, 'getPushToken').mockResolvedValue('phone-1');
  const { startAccountServices } =
    require('../session/accountServices') as typeof import('../session/accountServices');
  startAccountServices();
  return {
    ...app,
    getPushToken,
    ...(require('./registration') as typeof import('./registration')),
  };
}

const isReached = async (account: TestAccount) => {
  const path = '/notifications/status?token=phone-1';
  const status = await account.request<{ current_token_active: boolean }>('GET', path);
  return status.current_token_active;
};

test('the phone’s pushes follow the account that is signed in', async () => {
  const [first, second] = [await testAccount(service.url), await testAccount(service.url)];
  const { useAuth, registerPushToken } = startApp();
  const { setTokens, logout } = useAuth.getState();

  await setTokens(first.accessToken, first.refreshToken);
  expect(await registerPushToken()).toBe(true);
  expect(await isReached(first)).toBe(true);
  expect(await first.log('POST', '/notifications/register-token')).toHaveLength(1);

  const late = registerPushToken({ requestPermissions: true });
  await logout();
  await setTokens(second.accessToken, second.refreshToken);
  expect(await late).toBe(false);
  await waitFor(async () =>
    expect([await isReached(first), await isReached(second)]).toEqual([false, true]),
  );
  expect(await first.log('DELETE', '/notifications/unregister-token')).toHaveLength(1);
});

test('a registration without reception is repeated, but whoever asks for it is answered at once', async () => {
  const account = await testAccount(service.url);
  const { useAuth, registerPushToken, getPushToken } = startApp();
  jest.spyOn(console, 'error').mockImplementation();
  await account.fault({ path: '/notifications/register-token', lost: 'request', times: 2 });
  await useAuth.getState().setTokens(account.accessToken, account.refreshToken);
  expect(await registerPushToken({ requestPermissions: true })).toBe(false);
  getPushToken.mockRejectedValueOnce(new Error('SERVICE_NOT_AVAILABLE'));
  expect(await fastForward(registerPushToken())).toBe(true);
  expect(await isReached(account)).toBe(true);
});

test('without reception only the latest of several registrations is repeated', async () => {
  const account = await testAccount(service.url);
  const { useAuth, registerPushToken } = startApp();
  jest.spyOn(console, 'error').mockImplementation();
  await account.fault({ path: '/notifications/register-token', lost: 'request', times: 3 });
  await useAuth.getState().setTokens(account.accessToken, account.refreshToken);
  const registrations = [registerPushToken(), registerPushToken()];
  expect(await fastForward(Promise.all(registrations))).toEqual([false, true]);
});

test('a sign-out doesn’t wait for a phone that gets no push token', async () => {
  const account = await testAccount(service.url);
  const { useAuth, registerPushToken, queuePushOwnership, getPushToken } = startApp();
  await useAuth.getState().setTokens(account.accessToken, account.refreshToken);
  await registerPushToken();
  let isAnswered = false;
  await new Promise<void>((isAsked) => {
    getPushToken.mockImplementation(() => new Promise(() => isAsked()));
    void registerPushToken({ requestPermissions: true }).then(() => (isAnswered = true));
  });
  await useAuth.getState().logout();
  await queuePushOwnership(async () => {});
  expect([isAnswered, await isReached(account)]).toEqual([false, false]);
});

test('pushes follow the account on a full phone, too', async () => {
  const account = await testAccount(service.url);
  const { useAuth } = startApp();
  jest.spyOn(console, 'warn').mockImplementation();
  const full = jest.spyOn(testDevice.secure, 'set').mockImplementation(() => {
    throw new Error('No space left on device');
  });
  const { setTokens, logout } = useAuth.getState();
  await expect(setTokens(account.accessToken, account.refreshToken)).rejects.toThrow('No space');
  await waitFor(async () => expect(await isReached(account)).toBe(true));
  await logout();
  await waitFor(async () => expect(await isReached(account)).toBe(false));
  full.mockRestore();
});

test('a sign-out without reception ends the pushes as soon as there is some, in a later run too', async () => {
  const account = await testAccount(service.url);
  const { useAuth, registerPushToken, queuePushOwnership } = startApp();
  await useAuth.getState().setTokens(account.accessToken, account.refreshToken);
  await registerPushToken();
  // The app retries at once, and then only after ten seconds.
  await account.fault({ path: '/notifications/unregister-token', lost: 'request', times: 2 });
  await useAuth.getState().logout();
  while ((await account.log('DELETE')).length < 2) await queuePushOwnership(async () => {});
  expect(await isReached(account)).toBe(true);

  const next = startApp();
  await next.useAuth.getState().hydrate();
  await next.queuePushOwnership(async () => {});
  expect(await isReached(account)).toBe(false);
  expect([...testDevice.secure.keys()]).toEqual([]);
});

test('a phone whose former account can no longer be unregistered gives up its push token', async () => {
  const account = await testAccount(service.url);
  const { useAuth, registerPushToken, queuePushOwnership } = startApp();
  await useAuth.getState().setTokens(account.accessToken, account.refreshToken);
  await registerPushToken();
  await account.fault({ path: '/notifications/unregister-token', lost: 'request', times: 2 });
  await useAuth.getState().logout();
  while ((await account.log('DELETE')).length < 2) await queuePushOwnership(async () => {});
  await account.expireAccessToken();

  const next = startApp();
  const deletePushToken = jest.spyOn(require('@/platform/notifications'), 'deletePushToken');
  deletePushToken.mockRejectedValueOnce(new Error('No reception')).mockResolvedValue(undefined);
  await next.useAuth.getState().hydrate();
  await next.queuePushOwnership(async () => {});
  expect([...testDevice.secure.keys()]).toContain('push_registration');
  await next.finishUnregistration();
  expect(deletePushToken).toHaveBeenCalledTimes(2);
  expect([...testDevice.secure.keys()]).not.toContain('push_registration');
});

test('whoever signs in while the phone is still giving up its push token is registered with the next one', async () => {
  const [former, next] = [await testAccount(service.url), await testAccount(service.url)];
  const { useAuth, registerPushToken, getPushToken } = startApp();
  const { setTokens, logout } = useAuth.getState();
  await setTokens(former.accessToken, former.refreshToken);
  await registerPushToken();
  await former.expireAccessToken();
  const deletePushToken = jest.spyOn(require('@/platform/notifications'), 'deletePushToken');
  deletePushToken.mockImplementation(() => getPushToken.mockResolvedValue('phone-2'));
  await logout();
  await setTokens(next.accessToken, next.refreshToken);
  await registerPushToken();
  const [registration] = await next.log('POST', '/notifications/register-token');
  expect(registration?.body).toMatchObject({ token: 'phone-2' });
});
