import { onToast } from '@/core/toast';
import { fastForward } from '@/testing/fastForward';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { demoDialogs } from '../../../service/demo/dialogs';
import { FIRST_PERSON } from '../../../service/demo/people';
import { testService } from '../../../service/testing/testService';
import { useConversationWrites } from './conversationWrites';
import { openInbox } from './inbox';

const service = testService();
const person = { id: FIRST_PERSON + 5, name: 'Артём' };

test('a conversation whose mark was set without a reply isn’t called unmarked, and another one is named', async () => {
  const data = { ...connectedAccount(), vk: { dialogs: demoDialogs() } };
  const account = await signInTestAccount(service.url, { data });
  const told: string[] = [];
  onToast(({ message }) => told.push(message));
  const inbox = openInbox(String(TOWN));
  const { result } = await renderSignedIn(() => useConversationWrites(inbox));
  const { markRead, markImportant } = result.current;
  const lose = (vk: string, lost: 'request' | 'reply') =>
    account.fault({ path: '/vk/proxy', vk, lost });

  await lose('messages.markAsRead', 'reply');
  expect(await markRead(person)).toBe(true);
  await lose('messages.markAsImportantConversation', 'reply');
  expect(await markImportant(person, true)).toBe(true);
  expect(told).toEqual([]);
  await lose('messages.markAsImportantConversation', 'request');
  expect(await fastForward(markImportant(person, false))).toBe(false);
  expect(told).toEqual([expect.stringMatching(/ажность не снята: Артём\. /)]);
});
