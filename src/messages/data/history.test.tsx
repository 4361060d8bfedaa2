/*
 * Runs the message history hook against a test service and checks that the list stays complete,
 * without doubles and newest first while messages arrive and loads overlap. `openLongChat` fills a
 * chat with texts numbered from 1, so a list that counts down without a break shows that nothing
 * is missing. Faults set on the account hold or delay VK's replies, so that other steps can happen
 * during a load.
 */
import { waitFor } from '@testing-library/react-native';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { FIRST_PERSON } from '../../../service/demo/people';
import { testService } from '../../../service/testing/testService';
import { reloadHistory, showMessage, useMessageHistory } from './history';
import { openInbox } from './inbox';

const service = testService();
const [PERSON, PEER] = [2, FIRST_PERSON + 2];
const inbox = openInbox(String(TOWN));

async function openLongChat(count: number, chat?: number) {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const write = (text: string) =>
    account.happens<{ id: number }>('writes', { group: TOWN, person: PERSON, chat, text });
  // Each write is awaited, so a higher number is a newer message. `count` must be at least 20,
  // because the helper waits below for a full first page.
  for (let number = 1; number <= count; number++) await write(String(number));
  const { result, cache } = await renderSignedIn(() => useMessageHistory(inbox, chat ?? PEER));
  const texts = () => result.current.data?.messages.map(({ text }) => Number(text));
  await waitFor(() => expect(texts()).toHaveLength(20));
  async function readToTheEnd() {
    while (result.current.hasNextPage) {
      await result.current.fetchNextPage();
      await waitFor(() => expect(result.current.isFetchingNextPage).toBe(false));
    }
  }
  return { account, result, cache, write, texts, readToTheEnd };
}

const downFrom = (newest: number) => Array.from({ length: newest }, (_, index) => newest - index);

test('what arrives while one reads back is shown after one request, with nothing missing or doubled', async () => {
  const { account, result, cache, write, texts, readToTheEnd } = await openLongChat(60);
  // The first page holds 60 to 41. The older one starts at offset 19, on the oldest cached
  // message, and brings 41 to 22.
  await result.current.fetchNextPage();
  await write('61');
  // Message 61 has shifted the offsets by one, so offset 38 now gives 23 to 4, which still
  // overlaps the cached messages.
  await result.current.fetchNextPage();
  const before = (await account.log('POST', '/vk/proxy')).length;
  await write('62');
  await reloadHistory(cache, inbox, PEER);
  await waitFor(() => expect(texts()?.[0]).toBe(62));
  // The newest page, 62 to 43, already contains cached messages, so the load stops after it.
  expect((await account.log('POST', '/vk/proxy')).length).toBe(before + 1);
  await readToTheEnd();
  expect(texts()).toEqual(downFrom(62));
});

test('messages that came by the dozen and are not loaded yet end no way back to the older ones', async () => {
  const { result, cache, write, texts, readToTheEnd } = await openLongChat(60);
  await result.current.fetchNextPage();
  for (let number = 61; number <= 85; number++) await write(String(number));
  // With 25 newer messages not loaded, offset 38 gives 47 to 28, all of them cached. The load goes
  // on to offset 58 and gets 27 to 8, of which 21 to 8 are new.
  await result.current.fetchNextPage();
  // The page 85 to 66 has no cached message, so a second one, 65 to 46, is needed to join the two
  // parts.
  await reloadHistory(cache, inbox, PEER);
  await readToTheEnd();
  expect(texts()).toEqual(downFrom(85));
});

// The history is merged by id, so messages that still shared one after reading would collapse into
// a single entry.
test('a group chat, whose messages all have the same id at VK, is shown whole and in order', async () => {
  const { texts, readToTheEnd } = await openLongChat(30, 2_000_000_001);
  await readToTheEnd();
  expect(texts()).toEqual(downFrom(30));
});

test('a confirmed message stays when a load that began before it ends later', async () => {
  const { account, result, cache, texts } = await openLongChat(21);
  await account.fault({ path: '/vk/proxy', vk: 'messages.getHistory', held: 'reply' });
  // The promise is awaited only after `letGo`, since the load cannot end while its reply is held.
  const reload = reloadHistory(cache, inbox, PEER);
  await waitFor(() => expect(result.current.isFetching).toBe(true));
  const [newest] = result.current.data?.messages ?? [];
  // The load noted the cached ids when it began. This id is not among them and is above the newest
  // in the reply, so the message is kept as one sent meanwhile.
  if (newest) showMessage(cache, inbox, { ...newest, id: newest.id + 1, text: '22' });
  await account.letGo();
  await reload;
  expect(texts()?.slice(0, 2)).toEqual([22, 21]);
});

test('a message that comes while the first load is answered is shown all the same', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  await account.fault({ path: '/vk/proxy', vk: 'messages.getHistory', held: 'reply' });
  const { result, cache } = await renderSignedIn(() => useMessageHistory(inbox, PEER));
  await waitFor(async () => expect(await account.vkLog('messages.getHistory')).toHaveLength(1));
  await account.happens('writes', { group: TOWN, person: PERSON, text: 'Ау?' });
  void reloadHistory(cache, inbox, PEER);
  await account.letGo();
  await waitFor(() => expect(result.current.data?.messages[0]?.text).toBe('Ау?'));
});

test('a chat fills while messages come faster than it loads', async () => {
  const { account, cache, write, texts } = await openLongChat(20);
  await account.fault({
    path: '/vk/proxy',
    vk: 'messages.getHistory',
    replyDelay: 300,
    times: 99,
  });
  let shown = 20;
  // Reloads come about every 100 ms while a reply takes 300, so a load that each reload started
  // afresh would never finish. Message 22 has to show within 29 rounds, 21 to 49.
  for (let number = 21; shown < 22; number++) {
    await write(String(number));
    void reloadHistory(cache, inbox, PEER);
    await new Promise((resolve) => setTimeout(resolve, 100));
    shown = texts()?.[0] ?? 0;
    expect(number).toBeLessThan(50);
  }
});
