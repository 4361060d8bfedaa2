import { waitFor } from '@testing-library/react-native';
import { ActiveGroupProvider, useActiveGroup } from '@/core/community/activeGroup';
import { atWork } from '@/core/community/atWork';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { KITCHEN, TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testService } from '../../../service/testing/testService';
import { usePullToRefresh } from './usePullToRefresh';

const service = testService();

test('a pull brings the active community that another phone has chosen', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const { result } = await renderSignedIn(
    () => ({ ...useActiveGroup(), control: usePullToRefresh(async () => {}) }),
    ActiveGroupProvider,
  );
  await waitFor(() => expect(result.current.activeGroupId).toBe(String(TOWN)));
  await account.request('PUT', '/settings/active-group', { group_id: String(KITCHEN) });
  atWork.fire(true);
  result.current.control.props.onRefresh();
  await waitFor(() => expect(result.current.activeGroupId).toBe(String(KITCHEN)));
});
