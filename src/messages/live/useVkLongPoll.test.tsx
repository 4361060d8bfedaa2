import { waitFor } from '@testing-library/react-native';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testService } from '../../../service/testing/testService';
import { openInbox } from '../data/inbox';
import { useVkLongPoll } from './useVkLongPoll';

const service = testService();

test('a notification shows a mention by its name, and a sticker as an attachment', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const inbox = openInbox(String(TOWN));
  const options = { groupName: 'Город у моря', notifyMessages: true };
  await renderSignedIn(() => useVkLongPoll(inbox, options));
  await waitFor(async () =>
    expect(await account.vkLog('groups.getLongPollServer')).toHaveLength(1),
  );
  for (const text of ['[id1|Анна], вы работаете?', '']) {
    await account.happens('writes', { group: TOWN, person: 3, text });
  }
  await waitFor(() =>
    expect(testDevice.notices.map(({ body }) => body)).toEqual(['Анна, вы работаете?', 'Вложение']),
  );
});
