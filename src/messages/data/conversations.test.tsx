/*
 * Counts the page requests that a change in a long inbox costs. One signed-in account gets 170
 * conversations, and the list hook loads them all before the counting starts. Then a new message
 * arrives and another conversation is marked as seen. After each step the test compares the order
 * of the ids and the number of logged `messages.getConversations` calls.
 */
import { waitFor } from '@testing-library/react-native';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { demoPeople } from '../../../service/demo/people';
import { testService } from '../../../service/testing/testService';
import { newDialog } from '../../../service/vk/dialogs';
import { unixTime } from '../../../service/vk/vkRecords';
import { isUnread, reloadConversations, useConversations } from './conversations';
import { markSeen } from './conversationWrites';
import { openInbox } from './inbox';

const service = testService();
const inbox = openInbox(String(TOWN));

/** Four pages, the first person's conversation on top, all unread. */
const people = Array.from({ length: 170 }, (_, index) => ({
  ...(demoPeople()[0] as ReturnType<typeof demoPeople>[number]),
  id: index + 1,
}));
const dialogs = people.map(({ id: peer_id }) => {
  // Message ids fall as person ids rise: person 1 has message 999 and person 170 has 830. The 930
  // given to `markSeen` below is thus the message of person 70.
  const message = { id: 1000 - peer_id, peer_id, from_id: peer_id, date: unixTime(peer_id * 60) };
  const rest = { conversation_message_id: 1, version: 1, out: 0 as const, random_id: 0 };
  const messages = [{ ...message, ...rest, text: 'Ау?', attachments: [], fwd_messages: [] }];
  return newDialog({ group_id: TOWN, peer_id, unread: 1, messages });
});

test('in a long inbox a change asks VK for no more pages than it concerns, and no conversation is lost', async () => {
  const data = { ...connectedAccount(), vk: { people, dialogs } };
  const account = await signInTestAccount(service.url, { data });
  const { result, cache } = await renderSignedIn(() => useConversations(inbox, 'all'));
  const ids = () => result.current.data?.items.map(({ id }) => id);
  for (const count of [50, 100, 150, 170]) {
    await waitFor(() => expect(ids()).toHaveLength(count));
    await result.current.fetchNextPage();
  }
  const countPages = async () => (await account.vkLog('messages.getConversations')).length;
  const before = await countPages();

  // `person` is an index here: 119 stands for the person with id 120.
  await account.happens('writes', { group: TOWN, person: 119, text: 'Спасибо' });
  // Conversation 120 was on the third page, but its new message puts it on top of the 'all' list,
  // so one page is requested instead of three.
  reloadConversations(cache, inbox, { peerId: 120, hasNewMessage: true });
  const others = people.map(({ id }) => id).filter((id) => id !== 120);
  await waitFor(() => expect(ids()).toEqual([120, ...others]));
  expect(await countPages()).toBe(before + 1);
  expect(result.current.data?.items.every(({ id, person }) => person?.id === id)).toBe(true);

  await markSeen(cache, inbox, { peerId: 70, startMessageId: 930, isStillWanted: () => true });
  const isRead = () =>
    result.current.data?.items.some((item) => item.id === 70 && !isUnread(item.conversation));
  await waitFor(() => expect(isRead()).toBe(true));
  expect(ids()).toEqual([120, ...others]);
  // With 120 on top, conversation 70 is at index 70, on the second page. Two pages are expected
  // for it, which makes three with the earlier one.
  expect(await countPages()).toBe(before + 3);
});
