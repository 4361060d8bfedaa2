import { signInTestAccount } from '@/testing/testSignIn';
import { testService } from '../../../service/testing/testService';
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
])('answered %j: %s, and at the next start %s', async ([status], first, second) => {
  const account = await signInTestAccount(service.url);
  if (status !== 200) await account.fault({ path: '/settings/timezone', status });
  expect(await syncDeviceTimezone()).toBe(first);
  expect(await syncDeviceTimezone()).toBe(second);
});
