/*
 * Checks that banning and unbanning report only what is known to have happened. Faults of the test
 * service lose a request or a reply, or empty the reply, and the hooks then have to find out from
 * VK how things stand or else reject.
 */
import { fastForward } from '@/testing/fastForward';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { FIRST_PERSON } from '../../../service/demo/people';
import { testService } from '../../../service/testing/testService';
import { useBan, useUnban } from './bans';

const service = testService();

test('a ban that was already there tells its own end, not that of the new one', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const { result } = await renderSignedIn(() => useBan(String(TOWN)));
  const ownerId = FIRST_PERSON + 2;
  // The ban takes effect but its reply is lost, and asking VK fails too. So the call rejects
  // although the person is now banned for a week.
  await account.fault(
    { path: `/vk/comment-guard/${TOWN}/ban`, lost: 'reply' },
    { path: '/vk/proxy', vk: 'groups.getBanned', lost: 'request', times: 50 },
  );
  await expect(fastForward(result.current({ ownerId, term: 'week' }))).rejects.toThrow();
  await account.clearFaults();
  await expect(result.current({ ownerId, term: 'month' })).resolves.toMatch(/^до \d/);

  // This time the request itself is lost. The person is still banned, but with an end, which is no
  // proof of a ban forever.
  const ban = { path: `/vk/comment-guard/${TOWN}/ban`, lost: 'request' } as const;
  await account.fault(ban);
  await expect(fastForward(result.current({ ownerId, term: 'forever' }))).rejects.toThrow();
});

test('an empty reply proves neither a ban nor its end: VK is asked', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const { result } = await renderSignedIn(() => ({
    ban: useBan(String(TOWN)),
    unban: useUnban(String(TOWN)),
  }));
  const ownerId = FIRST_PERSON + 2;
  const reply = { path: '/vk/comment-guard/*', status: 200, body: {} };
  // With `acts` the service does the work and only the reply is empty. Without it, as in the first
  // unban below, nothing is done, so that call has to reject.
  await account.fault({ ...reply, acts: true });
  expect(await result.current.ban({ ownerId, term: 'forever' })).toBe('навсегда');
  await account.fault(reply);
  await expect(result.current.unban(ownerId)).rejects.toThrow();
  await account.fault({ ...reply, acts: true });
  await result.current.unban(ownerId);
});
