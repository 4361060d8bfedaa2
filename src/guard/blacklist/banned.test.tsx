import { waitFor } from '@testing-library/react-native';
import { api } from '@/core/api/api';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testService } from '../../../service/testing/testService';
import { guardBase } from '../data/guardPaths';
import { useBanned } from './banned';

const service = testService();

test('somebody unbanned by a colleague between two pages hides nobody else', async () => {
  const ban = { group_id: TOWN, date: 1, end_date: 0, reason: 0, comment: '' };
  const bans = Array.from({ length: 210 }, (_, index) => ({ ...ban, owner_id: index + 1 }));
  await signInTestAccount(service.url, { data: { ...connectedAccount(), bans } });
  const gid = String(TOWN);
  const { result } = await renderSignedIn(() => useBanned(gid));
  await waitFor(() => expect(result.current.data).toHaveLength(100));
  await api.delete(`${guardBase(gid)}/banned/1`);
  await result.current.fetchNextPage();
  await result.current.fetchNextPage();
  await waitFor(() => expect(result.current.data).toHaveLength(210));
});
