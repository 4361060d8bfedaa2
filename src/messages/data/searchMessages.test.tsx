import { waitFor } from '@testing-library/react-native';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { FIRST_PERSON } from '../../../service/demo/people';
import { testService } from '../../../service/testing/testService';
import { openInbox } from './inbox';
import { useSearchMessages } from './searchMessages';

const service = testService();

test('a search in a chat goes on after its first fifty messages', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  for (let number = 1; number <= 51; number++) {
    await account.happens('writes', { group: TOWN, person: 2, text: `Билет ${number}` });
  }
  const inbox = openInbox(String(TOWN));
  const { result } = await renderSignedIn(() =>
    useSearchMessages(inbox, FIRST_PERSON + 2, ' билет '),
  );
  await waitFor(() => expect(result.current.data).toHaveLength(50));
  await result.current.fetchNextPage();
  await waitFor(() => expect(result.current.data?.at(-1)?.text).toBe('Билет 1'));
  expect(result.current.hasNextPage).toBe(false);
});
