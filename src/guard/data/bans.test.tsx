import { waitFor } from '@testing-library/react-native';
import { fastForward } from '@/testing/fastForward';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { FIRST_PERSON } from '../../../service/demo/people';
import { testService } from '../../../service/testing/testService';
import { useBan, useUnban } from './bans';

const service = testService();

async function openBans() {
  const hooks = await renderSignedIn(() => ({
    vk: useAdminVkApi(),
    ban: useBan(String(TOWN)),
    unban: useUnban(String(TOWN)),
  }));
  await waitFor(() => expect(hooks.result.current.vk).toBeDefined());
  return hooks;
}

test('after a lost reply only a ban for the same term counts as done', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const { result } = await openBans();
  const ownerId = FIRST_PERSON + 2;
  await account.fault(
    { path: `/vk/comment-guard/${TOWN}/ban`, lost: 'reply' },
    { path: '/vk/proxy', vk: 'groups.getBanned', skip: 1, lost: 'request', times: 50 },
  );
  await expect(fastForward(result.current.ban({ ownerId, term: 'week' }))).rejects.toThrow();
  await account.clearFaults();
  await expect(result.current.ban({ ownerId, term: 'month' })).rejects.toThrow(/^Уже .* до \d/);
  await expect(result.current.ban({ ownerId, term: 'week' })).resolves.toBe('на неделю');

  // A colleague is faster, with another term.
  const path = `/vk/comment-guard/${TOWN}/ban`;
  await account.fault({ path, held: 'request', lost: 'request' });
  const ban = result.current.ban({ ownerId: ownerId + 1, term: 'forever' });
  await waitFor(async () => expect(await account.log('POST', path)).toHaveLength(3));
  await account.request('POST', path, { owner_id: ownerId + 1, term: 'hour' });
  await account.letGo();
  await expect(ban).rejects.toThrow(/^Уже в чёрном списке до (\d|завтра)/);
});

test('an empty reply proves neither a ban nor its end: VK is asked', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const { result } = await openBans();
  const ownerId = FIRST_PERSON + 2;
  const reply = { path: '/vk/comment-guard/*', status: 200, body: {} };
  await account.fault({ ...reply, acts: true });
  expect(await result.current.ban({ ownerId, term: 'forever' })).toBe('навсегда');
  await account.fault(reply);
  await expect(result.current.unban(ownerId, 0)).rejects.toThrow();
  await account.fault({ ...reply, acts: true });
  await result.current.unban(ownerId, 0);
});
