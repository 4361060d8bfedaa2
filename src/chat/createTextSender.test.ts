/*
 * Checks that a text sent from a field is neither lost nor mixed up with what is typed meanwhile.
 * The tests type into one field, 'chat', and settle sends by hand through a held transport, so
 * they decide what happens before and after a message arrives or fails. What is typed outlives
 * `startApp` on the device, which the last test uses to play two runs of the app.
 */
import { useAuth } from '@/core/session/useAuth';
import { createMessageDrafts } from './createMessageDrafts';
import type { MessageTransport } from './createMessageSender';
import { createTextSender } from './createTextSender';

type Person = { name: string };

/** The app as it starts, with what the last run has left on the device. */
function startApp() {
  useAuth.setState({ isAuthenticated: true });
  const drafts = createMessageDrafts<Person>('support');
  const sender = createTextSender(drafts, {
    isSameTarget: (one, other) => one.name === other.name,
    texts: { unknown: 'Неизвестно', earlier: 'Прежнее дошло' },
  });
  const type = (text: string) => drafts.change('chat', { text });
  const read = () => drafts.read('chat').text;
  return { drafts, sender, type, read };
}

/** A transport whose messages arrive, or fail, when the test says so. */
function createHeldTransport() {
  const sent: string[] = [];
  // Belongs to the newest `send` only: once a second message goes out, the first can't be settled
  // any more.
  let settle: { resolve: (value?: unknown) => void; reject: (error: Error) => void };
  const transport: MessageTransport<Person> = {
    send: ({ message }) => {
      sent.push(message);
      return new Promise((resolve, reject) => {
        settle = { resolve, reject };
      });
    },
    isThere: async () => false,
    reload: () => {},
  };
  const isOut = async (count: number) => {
    // `send` is reached only after some asynchronous steps. Until then `settle` is unset, so a
    // test has to wait here before it resolves or rejects.
    while (sent.length < count) await new Promise(setImmediate);
    return settle;
  };
  return { transport, sent, isOut };
}

const anna = { name: 'Анна' };

test('what is typed while a message is on its way stays, and a refused message comes back before it', async () => {
  const { sender, type, read } = startApp();
  const { transport, isOut } = createHeldTransport();
  type('Привет');
  const first = sender.send('chat', transport, anna);
  // Nothing was awaited yet: the text moves to the outgoing draft before the first `await` in
  // `send`.
  expect(read()).toBe('');
  type('Как');
  (await isOut(1)).resolve();
  await first;
  expect(read()).toBe('Как');

  type('Как дела?');
  const second = sender.send('chat', transport, anna);
  type('Ау');
  (await isOut(2)).reject(new Error('Нет'));
  // Lets the refusal get as far as the pause, which has now seen 'Ау'. Typing 'Ау!' then makes it
  // wait once more, and the texts are joined only after the field stayed the same for a whole
  // pause.
  await new Promise(setImmediate);
  type('Ау!');
  expect(await second).toBe('Нет');
  expect(read()).toBe('Как дела?\nАу!');
});

test('a refused message never joins words for somebody else: it waits until they are sent', async () => {
  const { drafts, sender, type, read } = startApp();
  const { transport, sent, isOut } = createHeldTransport();
  drafts.change('chat', { text: 'Спасибо', target: anna });
  const first = sender.send('chat', transport);
  // The text is empty here, but `begunAt` alone makes the field count as taken. With another
  // target in it, the refused text stays in the outgoing draft.
  drafts.change('chat', { target: { name: 'Борис' }, begunAt: 1 });
  (await isOut(1)).reject(new Error('Нет'));
  await first;
  expect(read()).toBe('');
  type('Нет');
  const second = sender.send('chat', transport);
  // The two texts have changed places: 'Нет' goes out to the second person, and 'Спасибо' is back
  // in the field with its own target.
  expect(drafts.read('chat')).toMatchObject({ text: 'Спасибо', target: anna });
  (await isOut(2)).resolve();
  await second;
  expect([sent, read()]).toEqual([['Спасибо', 'Нет'], 'Спасибо']);
  type('');
});

test('a message that the last run of the app was sending is not lost when the next one is sent', async () => {
  const before = startApp();
  const { transport, sent, isOut } = createHeldTransport();
  await before.drafts.open();
  before.type('Первое');
  void before.sender.send('chat', transport, anna);
  await isOut(1);

  const { sender, type } = startApp();
  // Never settles, so the check of the earlier message is still open when the next one is sent.
  const isThere = jest.fn(() => new Promise<boolean>(() => {}));
  void sender.checkUnconfirmed('chat', { ...transport, isThere });
  while (isThere.mock.calls.length === 0) await new Promise(setImmediate);
  type('Второе');
  void sender.send('chat', transport, anna);
  await isOut(2);
  expect(sent).toEqual(['Первое', 'Первое\nВторое']);
});
