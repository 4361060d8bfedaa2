import { GroupEntrySchema, SettingsReadSchema } from '@/records/settings/settings';
import { startTestApp } from '@/testing/testApp';
import { testAccount } from '../../../service/testing/testAccount';
import { testService } from '../../../service/testing/testService';
import { hasAdminToken, hasCommunityToken } from './vkProxy';

const service = testService();

test("VK's methods run with the chosen key, and VK's refusals keep their code", async () => {
  const account = await testAccount(service.url, { data: { settings: { vk_token: 'key' } } });
  const { useAuth } = startTestApp(service.url);
  await useAuth.getState().setTokens(account.accessToken, account.refreshToken);
  const { createVkProxyApi } = require('./vkProxy') as typeof import('./vkProxy');

  const admin = createVkProxyApi('admin');
  expect(await admin.call('users.get', { user_ids: 'nobody' })).toEqual([]);
  const tooFast = { error_code: 6, error_msg: 'Too many requests per second' };
  await account.fault({ path: '/vk/proxy', status: 200, body: { error: tooFast } });
  await admin.call('users.get');
  const refused = createVkProxyApi('community', '5').call('users.get');
  await expect(refused).rejects.toMatchObject({
    name: 'VkApiError',
    code: 5,
    message: 'User authorization failed: no access_token passed.',
  });

  const sent = (await account.log('POST', '/vk/proxy')).map(({ body }) => body);
  expect(sent.slice(1)).toEqual([
    { token_type: 'admin', method: 'users.get', params: {} },
    { token_type: 'admin', method: 'users.get', params: {} },
    { token_type: 'community', group_id: '5', method: 'users.get', params: {} },
  ]);
});

test('a call that waits for its turn is not sent with the key of the next account', async () => {
  const data = { settings: { vk_token: 'key' } };
  const [one, next] = [
    await testAccount(service.url, { data }),
    await testAccount(service.url, { data }),
  ];
  const { useAuth } = startTestApp(service.url);
  const { createVkProxyApi } = require('./vkProxy') as typeof import('./vkProxy');
  await useAuth.getState().setTokens(one.accessToken, one.refreshToken);
  const admin = createVkProxyApi('admin');
  await Promise.all([1, 2, 3].map(() => admin.call('users.get')));
  const waiting = admin.call('wall.post');
  await useAuth.getState().setTokens(next.accessToken, next.refreshToken);
  await expect(waiting).rejects.toThrow('Account session changed');
  expect(await next.vkLog('wall.post')).toEqual([]);
});

test('a community is found under every way to write it', () => {
  const group = { group_id: 'club5', display_name: 'Афиша', community_token: 'key' };
  const settings = {
    ...SettingsReadSchema.parse({ vk_token: '' }),
    groups: [{ ...GroupEntrySchema.parse(group), group_id: 'club5' }],
  };
  for (const id of ['5', 'public5', 'https://vk.com/club5/']) {
    expect(hasCommunityToken(settings, id)).toBe(true);
  }
  for (const id of ['6', '', null, undefined]) {
    expect(hasCommunityToken(settings, id)).toBe(false);
  }
  expect(hasCommunityToken(undefined, '5')).toBe(false);
  expect([settings, undefined].map(hasAdminToken)).toEqual([false, false]);
});
