import type { Settings } from '@/records/settings/settings';
import { signInTestAccount } from '@/testing/testSignIn';
import { testService } from '../../../service/testing/testService';
import { captureAccountSession } from '../session/accountSession';
import { fetchSettings } from './settings';
import { syncDeviceTimezone } from './timeZoneSync';

const service = testService();
beforeAll(() => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
});

test.each([
  [[200], 'sent', 'unchanged'],
  [[422], 'rejected', 'unchanged'],
  [[403], 'failed', 'sent'],
  [[429], 'failed', 'sent'],
  [[500], 'failed', 'sent'],
])('answered %j: %s, and with the next settings %s', async ([status], first, second) => {
  const account = await signInTestAccount(service.url);
  if (status !== 200) await account.fault({ path: '/settings/timezone', status });
  const session = captureAccountSession();
  expect(await syncDeviceTimezone(null, session)).toBe(first);
  expect(await syncDeviceTimezone(null, session)).toBe(second);
});

test('a zone that the service goes on calling by its other name is sent once', async () => {
  const account = await signInTestAccount(service.url);
  const session = captureAccountSession();
  const results = [];
  for (const told of ['Europe/Kyiv', 'Europe/Kyiv', 'Asia/Magadan', 'Asia/Magadan'])
    results.push(await syncDeviceTimezone(told, session));
  expect(results).toEqual(['sent', 'unchanged', 'sent', 'unchanged']);
  expect(await account.log('PATCH', '/settings/timezone')).toHaveLength(2);
});

test('the account’s time zone is that of the phone in use, after another one has sent its own', async () => {
  const account = await signInTestAccount(service.url);
  const here = Intl.DateTimeFormat().resolvedOptions().timeZone;
  const getZone = async () => (await account.request<Settings>('GET', '/settings')).timezone;
  for (const timezone of ['Asia/Vladivostok', 'Asia/Magadan', 'Asia/Vladivostok']) {
    await account.request('PATCH', '/settings/timezone', { timezone });
    await fetchSettings(captureAccountSession());
    while ((await getZone()) !== here) await new Promise((resolve) => setTimeout(resolve, 5));
  }
  const { length } = await account.log('PATCH', '/settings/timezone');
  await fetchSettings(captureAccountSession());
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(await account.log('PATCH', '/settings/timezone')).toHaveLength(length);
});
