import { waitFor } from '@testing-library/react-native';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testService } from '../../../service/testing/testService';
import { useOnlineStatus, useToggleOnline } from './onlineStatus';

const service = testService();

test('a status asked for before the switch was pressed does not turn it back', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const path = `/vk/messages/online-status/${TOWN}`;
  await account.fault({ path, held: 'reply' });
  const { result } = await renderSignedIn(() => ({
    status: useOnlineStatus(String(TOWN)),
    toggle: useToggleOnline(),
  }));
  await waitFor(async () => expect(await account.log('GET', path)).toHaveLength(1));
  await result.current.toggle.mutateAsync({ groupId: String(TOWN), enable: true });
  await account.letGo();
  await waitFor(() => expect(result.current.status.isFetching).toBe(false));
  expect(result.current.status.data).toBe(true);
});
