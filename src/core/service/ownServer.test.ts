import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { startTestApp } from '@/testing/testApp';
import { startService } from '../../../service/startService';
import { testAccount } from '../../../service/testing/testAccount';

test('another server gets its own key and no one’s token, also from what still takes leave of the old one', async () => {
  const service = await startService();
  const asked: (string | undefined)[] = [];
  const other = createServer((request, reply) => {
    asked.push(request.headers.authorization);
    reply.setHeader('Content-Type', 'application/json').end('{}');
  });
  await new Promise<void>((listening) => other.listen(0, listening));
  const url = `http://localhost:${(other.address() as AddressInfo).port}`;

  const account = await testAccount(service.url);
  const app = startTestApp(service.url);
  const phone = Promise.withResolvers<string>();
  jest.spyOn(require('@/platform/notifications'), 'getPushToken').mockReturnValue(phone.promise);
  const { startAccountServices } =
    require('../session/accountServices') as typeof import('../session/accountServices');
  const { changeServer } = require('./ownServer') as typeof import('./ownServer');
  startAccountServices();
  await app.useAuth.getState().setTokens(account.accessToken, account.refreshToken);

  await changeServer({ url, apiKey: 'its-own' });
  phone.resolve('phone-1');
  await app.api.get('/settings');
  while ((await account.log('DELETE', '/notifications/unregister-token')).length === 0);
  expect(asked).toEqual(['Bearer its-own']);

  await changeServer(null);
  expect(await app.resolveBaseUrl()).toBe(service.url);
  other.close();
  await service.close();
});
