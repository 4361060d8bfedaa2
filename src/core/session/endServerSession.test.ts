import { startTestApp } from '@/testing/testApp';
import { testAccount } from '../../../service/testing/testAccount';
import { testService } from '../../../service/testing/testService';

const service = testService();

test('a full phone keeps nobody from signing out everywhere', async () => {
  const account = await testAccount(service.url);
  const { api, useAuth } = startTestApp(service.url);
  const { endServerSession } = require('./endServerSession') as typeof import('./endServerSession');
  await useAuth.getState().setTokens(account.accessToken, account.refreshToken);
  jest.spyOn(console, 'warn').mockImplementation();
  const isFull = () => {
    throw new Error('No space left on device');
  };
  jest.spyOn(testDevice.plain, 'set').mockImplementation(isFull);
  jest.spyOn(testDevice.secure, 'set').mockImplementation(isFull);
  jest.spyOn(testDevice.secure, 'delete').mockImplementation(isFull);
  await endServerSession((config) => api.post('/auth/logout-all', undefined, config), 'Готово');
  expect(useAuth.getState().isAuthenticated).toBe(false);
  expect(await account.log('POST', '/auth/logout-all')).toHaveLength(1);
});
