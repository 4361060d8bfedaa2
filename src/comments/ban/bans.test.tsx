import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { FIRST_PERSON } from '../../../service/demo/people';
import { testService } from '../../../service/testing/testService';
import { useBan } from './bans';

const service = testService();

test('a ban that was already there tells its own end, not that of the new one', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const { result } = await renderSignedIn(() => useBan(String(TOWN)));
  const ownerId = FIRST_PERSON + 2;
  await account.fault(
    { path: `/vk/comment-guard/${TOWN}/ban`, lost: 'reply' },
    { path: '/vk/proxy', vk: 'groups.getBanned', lost: 'request', times: 50 },
  );
  await expect(result.current({ ownerId, term: 'week' })).rejects.toThrow();
  await account.clearFaults();
  await expect(result.current({ ownerId, term: 'month' })).resolves.toMatch(/^до \d/);
});
