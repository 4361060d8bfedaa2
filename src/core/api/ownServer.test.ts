/*
 * Moves an app from one running service to a second server and back, and records the authorization
 * header of each request that the second one gets. The old service loses the sign-out's request on
 * purpose, so the app has to finish that work after a restart, when its current server is already
 * the other one.
 */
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
  // Port 0 lets the system pick a free port, so the address can be read only after listening has
  // begun.
  await new Promise<void>((listening) => other.listen(0, listening));
  const url = `http://localhost:${(other.address() as AddressInfo).port}`;

  const account = await testAccount(service.url);
  const isReached = async () => {
    const path = '/notifications/status?token=phone-1';
    return (await account.request<{ current_token_active: boolean }>('GET', path))
      .current_token_active;
  };
  const start = () => {
    const app = startTestApp(service.url);
    jest.spyOn(require('@/platform/notifications'), 'getPushToken').mockResolvedValue('phone-1');
    (
      require('../session/accountServices') as typeof import('../session/accountServices')
    ).startAccountServices();
    return { ...app, ...(require('./ownServer') as typeof import('./ownServer')) };
  };

  const first = start();
  await first.useAuth.getState().setTokens(account.accessToken, account.refreshToken);
  // Waits until the phone is registered. Otherwise the later wait for its removal could end at
  // once and prove nothing.
  while (!(await isReached()));
  await account.fault({ path: '/notifications/unregister-token', lost: 'request' });
  await first.changeServer({ url, apiKey: 'its-own' });

  const { api, changeServer, resolveBaseUrl } = start();
  await api.get('/settings');
  // Ends only when the old service no longer counts the phone's token as active.
  while (await isReached());
  // Exactly one entry: the settings request with the server's own key.
  expect(asked).toEqual(['Bearer its-own']);

  await changeServer(null);
  expect(await resolveBaseUrl()).toBe(service.url);
  other.close();
  await service.close();
});
