import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testService } from '../../../service/testing/testService';
import { openInbox } from '../data/inbox';
import { VkLongPoll } from './VkLongPoll';

const service = testService();

test('where only VK’s own address is blocked, pauses grow all the same, and no log holds the key', async () => {
  const warn = jest.spyOn(console, 'warn').mockImplementation(() => {});
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  await account.fault({ path: '/vk-events/*', lost: 'request', times: 6 });
  const poll = new VkLongPoll(openInbox(String(TOWN)).vk, async () => TOWN);
  const pauses: number[] = [];
  poll.sleep = async (ms) => {
    pauses.push(ms);
    if (pauses.length === 6) poll.stop();
  };
  await poll.start({ onEvents: () => {}, onGap: () => {} });
  expect(pauses).toEqual([1000, 2000, 4000, 8000, 15_000, 15_000]);
  expect(JSON.stringify(warn.mock.calls)).not.toContain(account.addressKey);
  warn.mockRestore();
});

test('an expired key is replaced at once, one that VK refuses again after a pause', async () => {
  const warn = jest.spyOn(console, 'warn').mockImplementation(() => {});
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  await account.fault({ path: '/vk-events/*', status: 200, body: { failed: 2 }, times: 2 });
  const poll = new VkLongPoll(openInbox(String(TOWN)).vk, async () => TOWN);
  const gaps: string[] = [];
  poll.sleep = async () => {
    gaps.push('pause');
    poll.stop();
  };
  await poll.start({ onEvents: () => {}, onGap: () => gaps.push('new key') });
  expect(gaps).toEqual(['new key', 'new key', 'pause']);
  warn.mockRestore();
});
