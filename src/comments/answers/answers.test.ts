import { AxiosError } from 'axios';
import { onToast } from '@/core/toast';
import {
  beginAnswer,
  changeAnswer,
  type ReplyTransport,
  readAnswer,
  sendAnswer,
  settleDoubt,
} from './answers';

const target = {
  group_id: '1',
  groupName: 'Кухня',
  post_id: 2,
  comment: { id: 3, authorName: 'Марина' },
};
const lost = new AxiosError('Network Error', 'ERR_NETWORK');

/** A connection that loses replies: what was sent stands there all the same. */
function lossyWay() {
  const there = new Map<string, string>();
  const told: string[] = [];
  const network = { isDown: true };
  onToast(({ message }) => told.push(message));
  const way: ReplyTransport = {
    async send({ guid, message }) {
      there.set(guid, message);
      if (network.isDown) throw lost;
    },
    async isThere({ guid }) {
      if (network.isDown) throw lost;
      return there.has(guid);
    },
    onArrived: () => {},
  };
  return { way, network, told, texts: () => [...there.values()] };
}

async function typeAndSend(text: string, way: ReplyTransport) {
  changeAnswer('post', { text });
  await sendAnswer('post', way);
}

test('an answer whose reply was lost is not sent twice, and changed words never replace it unsaid', async () => {
  const { way, network, told, texts } = lossyWay();
  beginAnswer('post', target);
  await typeAndSend('Да', way);
  expect(told.at(-1)).toMatch('неизвестно, дошёл ли ответ');

  network.isDown = false;
  await typeAndSend('Да, конечно', way);
  expect(told.at(-1)).toMatch('Прежний ответ всё-таки дошёл');
  expect([texts(), readAnswer('post').text]).toEqual([['Да'], 'Да, конечно']);
  await sendAnswer('post', way);
  expect([texts(), readAnswer('post').text]).toEqual([['Да', 'Да, конечно'], '']);
});

test('“Ответить” on another comment moves the words there', async () => {
  const { way, network, texts } = lossyWay();
  network.isDown = false;
  beginAnswer('post', target);
  changeAnswer('post', { text: 'Спасибо' });
  beginAnswer('post', { ...target, group_id: '5' });
  expect(readAnswer('post')).toMatchObject({ text: 'Спасибо', target: { group_id: '5' } });
  await sendAnswer('post', way);
  expect(texts()).toEqual(['Спасибо']);
});

test('an answer that has arrived after all is not offered again, but changed words are', async () => {
  const { way, network, told, texts } = lossyWay();
  beginAnswer('post', target);
  await typeAndSend('Да', way);
  network.isDown = false;
  changeAnswer('post', { text: 'Да, конечно' });
  await settleDoubt('post', way);
  expect(readAnswer('post').text).toBe('Да, конечно');
  changeAnswer('post', { text: 'Да' });
  await settleDoubt('post', way);
  expect([texts(), readAnswer('post').text, told.at(-1)]).toEqual([['Да'], '', 'Ответ отправлен']);
});

test('an earlier answer in the same words is not taken for one that got lost', async () => {
  const there = ['Спасибо'];
  const findAlike = async () => there.map((_, index) => index);
  const way: ReplyTransport = {
    send: () => Promise.reject(lost),
    findAlike,
    isThere: async ({ known }) => (await findAlike()).some((id) => !known?.includes(id)),
    onArrived: () => {},
  };
  beginAnswer('post', target);
  await typeAndSend('Спасибо', way);
  expect(readAnswer('post').text).toBe('Спасибо');
  way.send = async ({ message }) => there.push(message);
  await sendAnswer('post', way);
  expect([there, readAnswer('post').text]).toEqual([['Спасибо', 'Спасибо'], '']);
});
