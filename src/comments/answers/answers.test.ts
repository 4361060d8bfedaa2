/*
 * Checks what becomes of an answer when its reply is lost, when it is refused, and when it turns
 * out to have arrived. The tests share the one `answers` object and its draft 'post', so each has
 * to finish with an empty field: `beginAnswer` keeps typed text, and leftovers would reach the
 * next test. Fake transports stand for the network, and the toasts and stored texts show what the
 * user is told and what really arrived.
 */
import { AxiosError } from 'axios';
import { VkApiError } from '@/core/api/VkApiError';
import { onToast } from '@/core/toast';
import { answers, beginAnswer, type ReplyTransport } from './answers';

const target = {
  group_id: '1',
  groupName: 'Кухня',
  post_id: 2,
  comment: { id: 3, authorName: 'Марина' },
};
/**
 * It carries no response, so it leaves open whether the answer arrived. The `VkApiError` further
 * down is a plain refusal.
 */
const lost = new AxiosError('Network Error', 'ERR_NETWORK');

/** A transport whose replies are lost while the network is down, although the answers arrive. */
function createLossyTransport() {
  // Keyed by `guid`: a retry under the same one overwrites its entry, and equal words appear twice
  // only if they went out under two guids.
  const there = new Map<string, string>();
  const told: string[] = [];
  const network = { isDown: true };
  onToast(({ message }) => told.push(message));
  const transport: ReplyTransport = {
    async send({ guid, message }) {
      // Stored before the throw, so the sender sees a failure although the answer is there.
      there.set(guid, message);
      if (network.isDown) throw lost;
    },
    async isThere({ guid }) {
      if (network.isDown) throw lost;
      return there.has(guid);
    },
    reload: () => {},
  };
  return { transport, network, told, texts: () => [...there.values()] };
}

async function typeAndSend(text: string, transport: ReplyTransport) {
  answers.change('post', { text });
  await answers.send('post', transport);
}

test('an answer whose reply was lost is not sent twice, and changed words never replace it unsaid', async () => {
  const { transport, network, told, texts } = createLossyTransport();
  beginAnswer('post', target);
  await typeAndSend('Да', transport);
  expect(told.at(-1)).toMatch('неизвестно, дошёл ли ответ');
  // `isThere` fails as well, so the fate of 'Да' stays unknown and the changed words are held
  // back. Sent under the old `guid`, they would have replaced 'Да' in the map.
  await typeAndSend('Да, конечно', transport);
  expect([texts(), answers.read('post').text]).toEqual([['Да'], 'Да, конечно']);

  network.isDown = false;
  await typeAndSend('Да, конечно', transport);
  expect(told.at(-1)).toMatch('Прежний ответ всё-таки дошёл');
  expect([texts(), answers.read('post').text]).toEqual([['Да'], 'Да, конечно']);
  // The question about 'Да' was settled by the attempt before, so the same words now go out as a
  // new answer.
  await answers.send('post', transport);
  expect([texts(), answers.read('post').text]).toEqual([['Да', 'Да, конечно'], '']);
});

test('words that were refused, and then arrived unnoticed, can be sent once more', async () => {
  const { transport, network, texts } = createLossyTransport();
  const refusal = new VkApiError(15, 'Access denied', 'wall.createComment');
  beginAnswer('post', target);
  await typeAndSend('Да', { ...transport, send: () => Promise.reject(refusal) });
  await answers.send('post', transport);
  network.isDown = false;
  // 'Нет' is not sent, because this attempt finds that 'Да' has arrived. The next 'Да' must get a
  // `guid` of its own, or the map would hold one entry instead of two.
  await typeAndSend('Нет', transport);
  await typeAndSend('Да', transport);
  expect(texts()).toEqual(['Да', 'Да']);
});

test('“Ответить” on another comment moves the words there', async () => {
  const { transport, network, texts } = createLossyTransport();
  network.isDown = false;
  beginAnswer('post', target);
  answers.change('post', { text: 'Спасибо' });
  beginAnswer('post', { ...target, group_id: '5' });
  expect(answers.read('post')).toMatchObject({ text: 'Спасибо', target: { group_id: '5' } });
  await answers.send('post', transport);
  expect(texts()).toEqual(['Спасибо']);
});

test('an answer that has arrived after all is not offered again, but changed words are', async () => {
  const { transport, network, told, texts } = createLossyTransport();
  beginAnswer('post', target);
  await typeAndSend('Да', transport);
  network.isDown = false;
  answers.change('post', { text: 'Да, конечно' });
  await answers.checkUnconfirmed('post', transport);
  expect(answers.read('post').text).toBe('Да, конечно');
  // Back to the very words that arrived: now the check empties the field and says so.
  answers.change('post', { text: 'Да' });
  await answers.checkUnconfirmed('post', transport);
  expect([texts(), answers.read('post').text, told.at(-1)]).toEqual([
    ['Да'],
    '',
    'Ответ отправлен ещё в прошлый раз: «Да»',
  ]);
});

test('an earlier answer in the same words is not taken for one that got lost', async () => {
  const there = ['Спасибо'];
  const findAlike = async () => there.map((_, index) => index);
  const transport: ReplyTransport = {
    send: () => Promise.reject(lost),
    findAlike,
    // Indexes serve as ids. With `known` as [0], the old 'Спасибо' at index 0 doesn't count, so
    // the lost one is rightly held to be missing.
    isThere: async ({ known }) => (await findAlike()).some((id) => !known?.includes(id)),
    reload: () => {},
  };
  beginAnswer('post', target);
  await typeAndSend('Спасибо', transport);
  expect(answers.read('post').text).toBe('Спасибо');
  transport.send = async ({ message }) => there.push(message);
  await answers.send('post', transport);
  expect([there, answers.read('post').text]).toEqual([['Спасибо', 'Спасибо'], '']);
});
