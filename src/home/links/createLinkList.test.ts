import { waitFor } from '@testing-library/react-native';
import { AxiosError, type AxiosResponse } from 'axios';
import { Alert } from 'react-native';
import { changeAccountSession } from '@/core/session/accountSession';
import { onToast } from '@/core/toast';
import { accountDraftStore, deleteDraft, type StoredDraft, storeDraft } from '@/drafts/draftStore';
import { personalDraftStore } from '@/garage/data/scopeDraftStore';
import {
  PUBLISH_STOPPED_TEXT,
  PUBLISH_UNKNOWN_TEXT,
  publishPost,
} from '@/garage/data/writes/publishPost';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import type { Post, PostCreate } from '@/records/posts/posts';
import { fastForward } from '@/testing/fastForward';
import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { stopClock } from '../../../service/testing/passTime';
import { testService } from '../../../service/testing/testService';
import { wallPost } from '../../../service/vk/wallRecords';
import { createLinkList, type LinkHost } from './createLinkList';
import { FOLD_MS } from './createSlots';

const service = testService();
const town = { group_id: '1', display_name: 'Город у моря' };
const kitchen = { group_id: '2', display_name: 'Тёплая кухня' };
const noReply = () => new AxiosError('Network Error');
const gatewayError = () =>
  new AxiosError('Bad gateway', undefined, undefined, {}, { status: 502 } as AxiosResponse);
const refusal = () =>
  new AxiosError('refused', undefined, { method: 'post' } as never, {}, {
    status: 422,
    data: { detail: 'Не та ссылка' },
  } as AxiosResponse);

const reply = (fields: Partial<Post>) =>
  ({ publish_errors: [], sent_to: [], vk_post_ids: [], ...fields }) as Post;
const published = reply({ sent_to: ['Город у моря'] });

let said: string[] = [];
beforeEach(async () => {
  // It knows of none of the publications whose replies are made up here.
  await signInTestAccount(service.url);
  said = [];
  onToast(({ message }) => said.push(message));
});

/** A list whose publications end as told, one after the other. */
function listWith(answers: (Post | Error)[], more: Partial<LinkHost> = {}) {
  const sent: PostCreate[] = [];
  const list = createLinkList(accountDraftStore('home_links'));
  const host: LinkHost = {
    community: town,
    isConnected: () => true,
    async createPost(body) {
      sent.push(body);
      const answer = answers.shift() ?? published;
      if (answer instanceof Error) throw answer;
      return answer;
    },
    parse: {
      vk: async () => ({ text: '', photos: [], source_url: '', source_name: '' }),
      telegram: async () => ({ text: '', photos: [], source_url: '', source_name: '' }),
    },
    askForCommunity: () => said.push('Нет сообщества'),
    isInFront: true,
    openComposer: () => {},
    openTelegramSettings: () => {},
    ...more,
  };
  list.setHost(host);
  const slots = () => list.store.getState().slots;
  const enter = (text: string) => {
    const id = slots().at(-1)?.id ?? '';
    list.change(id, { text });
    return id;
  };
  return { list, host, sent, slots, enter };
}

/** Nor can the app verify whether the post has arrived. */
async function sendWithLost(lost: 'request' | 'reply') {
  const posts = [wallPost({ id: 900, owner_id: -TOWN, text: 'Ярмарка' })];
  const data = { ...connectedAccount(), vk: { posts } };
  const account = await signInTestAccount(service.url, { data });
  const community = { group_id: String(TOWN), display_name: 'Город' };
  const { list, enter } = listWith([], { community, createPost: (body) => publishPost(body) });
  const id = enter(`wall-${TOWN}_900`);
  await account.fault({ method: 'POST', path: '/posts', lost });
  await account.fault({ path: '/posts/by-request/*', status: 403, body: {} });
  await list.sendGarage(id);
  return { account, community, list, id };
}

test('a try whose outcome nobody knows is repeated as the same post, another one is new', async () => {
  const { list, sent, enter } = listWith([
    gatewayError(),
    gatewayError(),
    gatewayError(),
    refusal(),
  ]);
  const id = enter('wall-1_2');
  await list.sendVk(id);
  await list.sendGarage(id);
  list.change(id, { scheduledAt: new Date(Date.now() + 60_000).toISOString() });
  await list.sendVk(id);
  list.moveTo(kitchen);
  await list.sendVk(id);
  // The rejected request has created no post, so the next one gets a new id.
  await list.sendVk(id);

  const requests = sent.map(({ client_request_id }) => client_request_id);
  expect(requests[1]).toBe(requests[0]);
  expect(new Set(requests).size).toBe(4);
  expect(sent.map(({ channels }) => channels[0]?.target_id)).toEqual(['1', '1', '1', '2', '2']);
});

test('a retry that is refused leaves the first try open, which may have published the post', async () => {
  const { list, sent, enter } = listWith([gatewayError(), refusal()]);
  const id = enter('wall-1_2');
  for (let press = 0; press < 3; press++) await list.sendVk(id);
  expect(sent).toHaveLength(3);
  expect(new Set(sent.map(({ client_request_id }) => client_request_id)).size).toBe(1);
});

test('a link stays with the community for which it was entered, and takes its time and source into the composer', async () => {
  const opened: CreativityDraft[] = [];
  const { list, host, sent, enter } = listWith([], { openComposer: (draft) => opened.push(draft) });
  const [first = '', second = '', channel = ''] = ['wall-1_1', 'wall-1_2', 't.me/gorod/1'].map(
    enter,
  );
  const scheduledAt = new Date(Date.now() + 60_000).toISOString();
  list.change(first, { scheduledAt });
  // Another device has made another community active.
  list.setHost({ ...host, community: kitchen });
  await list.toCreativity(first);
  await list.toCreativity(channel);
  await list.sendVk(second);
  const time = { scheduleEnabled: true, scheduledAt };
  expect(opened).toMatchObject([
    { groupId: '1', link: 'wall-1_1', includeSource: false, ...time },
    { link: 't.me/gorod/1' },
  ]);
  // The card of a channel's post has no such switch.
  expect(opened[1]?.includeSource).toBeUndefined();
  expect(sent.map(({ channels }) => channels[0]?.target_id)).toEqual(['1']);
});

test('a post that loads for the composer follows its link: moved, sent or removed meanwhile', async () => {
  const opened: CreativityDraft[] = [];
  let load = () => {};
  const post = { text: '', photos: [], source_url: '', source_name: '' };
  const vk = () => new Promise<typeof post>((resolve) => (load = () => resolve(post)));
  const { list, enter } = listWith([], {
    parse: { vk, telegram: vk },
    openComposer: (draft) => opened.push(draft),
  });
  const meanwhile = async (act: (id: string) => unknown) => {
    const id = enter(`wall-1_${opened.length + 1}`);
    const opening = list.toCreativity(id);
    await act(id);
    load();
    await opening;
  };
  await meanwhile(() => list.moveTo(kitchen));
  await meanwhile(list.sendVk);
  await meanwhile(list.remove);
  expect(opened.map(({ groupId }) => groupId)).toEqual([kitchen.group_id]);
});

test('a refusal by another community makes no second post in the first', async () => {
  const { list, sent, enter } = listWith([gatewayError(), refusal()]);
  const id = enter('wall-1_2');
  for (const community of [town, kitchen, town]) {
    list.moveTo(community);
    await list.sendVk(id);
  }
  expect(sent[2]?.client_request_id).toBe(sent[0]?.client_request_id);
});

test.each([
  ['published', published, 'Опубликовано в VK', true],
  [
    'published, which only its number shows',
    reply({ vk_post_ids: [7] }),
    'Опубликовано в VK',
    true,
  ],
  ['kept in the garage', reply({}), 'Отправлено в гараж', true],
  ['not out', reply({ publish_errors: ['Нет прав', 'Лимит'] }), 'Нет прав; Лимит', false],
  ['out, but not whole', { ...published, publish_errors: ['Без фото'] }, 'Без фото', true],
])('a link that is %s', async (_, answer, text, isOut) => {
  stopClock();
  const { list, slots, enter } = listWith([answer]);
  const id = enter('wall-1_2');
  await list.sendVk(id);
  expect(said).toEqual([text]);
  expect(slots()[0]?.state).toBe(isOut ? 'sent' : undefined);
  await jest.advanceTimersByTimeAsync(FOLD_MS);
  expect(slots().some((slot) => slot.id === id)).toBe(!isOut);
});

test('a post that is out once another community is shown is told with the name of its own', async () => {
  const { list, host, enter } = listWith([]);
  const sending = list.sendVk(enter('wall-1_2'));
  list.setHost({ ...host, community: kitchen });
  await sending;
  expect(said).toEqual(['Опубликовано в VK: Город у моря']);
});

test('of many links pasted at once none is lost, pasted twice none is doubled', () => {
  const { list, slots } = listWith([]);
  const texts = () => slots().map(({ text }) => text);
  const id = slots()[0]?.id ?? '';
  for (const _ of [1, 2]) list.write(id, 'Вот: wall-1_1\nwall-1_2\nt.me/gorod/3');
  expect(texts()).toEqual(['wall-1_1', 'wall-1_2', 't.me/gorod/3', '']);
  // The second link is still being typed.
  list.write(id, 'wall-1_1 wall-1_');
  list.write(id, 'wall-1_1 wall-1_4');
  expect(texts()[0]).toBe('wall-1_1 wall-1_4');
});

test('links pasted over a longer text get a slot each too', () => {
  const { list, slots, enter } = listWith([]);
  const id = enter('Посмотрите, какой закат был вчера вечером над маяком');
  list.write(id, 'wall-1_1 wall-1_2');
  expect(slots().map(({ text }) => text)).toEqual(['wall-1_1', 'wall-1_2', '']);
});

test('an unknown link among the others sends nothing; without a community nothing goes either', async () => {
  const { list, host, sent, enter } = listWith([]);
  enter('wall-1_2');
  const words = enter('просто слова');
  await list.sendAll();
  expect(said).toEqual(['Слот #2 — неизвестная ссылка. Введите VK или Telegram ссылку.']);
  list.change(words, { text: 't.me/gorod/12' });
  list.setHost({ ...host, community: null, isConnected: () => false });
  await list.sendAll();
  expect(said.slice(1)).toEqual(['Нет сообщества']);
  expect(sent).toEqual([]);
});

test.each([
  ['its own', {}, `Ссылка wall-${TOWN}_900 дошла ещё в прошлый раз. Отправлено в гараж`, ['']],
  ['another link', { text: 'wall-1_2' }, undefined, ['wall-1_2', '']],
  ['another time', { scheduledAt: '2099-01-01T09:00:00Z' }, undefined, [`wall-${TOWN}_900`, '']],
])(
  'after a restart the post of a lost reply removes the link only if the field still holds %s',
  async (_, changes, toast, left) => {
    const { community, list, id } = await sendWithLost('reply');
    list.change(id, changes);
    await list.flush();
    said = [];

    const next = listWith([], { community });
    await next.list.restore();
    expect(said).toEqual(toast ? [toast] : []);
    const waiting = next.slots().filter(({ state }) => state !== 'sent');
    expect(waiting.map(({ text }) => text)).toEqual(left);
  },
);

test('a service out of reach is waited for once, not for each link', async () => {
  const { list, sent, slots, enter } = listWith([new Error(PUBLISH_UNKNOWN_TEXT)]);
  for (const number of [1, 2, 3]) enter(`wall-1_${number}`);
  await list.sendAll();
  expect(sent).toHaveLength(1);
  expect(slots()).toHaveLength(4);
});

test('links sent together go on once there is a connection, each as one post', async () => {
  const { list, sent, enter } = listWith([noReply(), noReply()]);
  for (const number of [1, 2]) enter(`wall-1_${number}`);
  await fastForward(list.sendAll());
  const [lost, again, first, second] = sent.map(({ client_request_id }) => client_request_id);
  expect([lost, again]).toEqual([first, first]);
  expect(second).not.toBe(first);
  expect(said).toEqual(['Успешно размещено: 2']);
});

test('a single link goes on too, and can’t be changed meanwhile', async () => {
  stopClock();
  const { list, sent, slots, enter } = listWith([noReply()]);
  const sending = list.sendVk(enter('wall-1_1'));
  await jest.advanceTimersByTimeAsync(1000);
  expect(slots()[0]).toMatchObject({ state: 'sending', problem: undefined });
  await jest.advanceTimersByTimeAsync(5000);
  await sending;
  expect(new Set(sent.map(({ client_request_id }) => client_request_id)).size).toBe(1);
  expect(said).toEqual(['Опубликовано в VK']);
});

test('a link that waits for a connection is no longer sent after a sign-out', async () => {
  stopClock();
  const { list, sent, enter } = listWith([noReply()]);
  const sending = list.sendVk(enter('wall-1_1'));
  await jest.advanceTimersByTimeAsync(1000);
  changeAccountSession('next');
  await jest.advanceTimersByTimeAsync(5000);
  await sending;
  expect(sent).toHaveLength(1);
  expect(said).toEqual([]);
});

test('an error in the middle brings back no link that is out', async () => {
  const { list, slots, enter } = listWith([published]);
  const [first, second] = [enter('wall-1_1'), enter('wall-1_2')];
  const stop = list.store.subscribe(({ slots: [, next] }) => {
    if (!next?.request) return;
    stop();
    throw new Error('Сломалось');
  });
  await list.sendAll();
  expect(said).toEqual(['#1: Сломалось']);
  expect(slots().some(({ id, state }) => id === first && state !== 'sent')).toBe(false);
  expect(slots().find(({ id }) => id === second)?.text).toBe('wall-1_2');
  expect(list.store.getState().sendingAll).toBe(0);
});

test('the composer takes the first post that can be read, the other links wait', async () => {
  const opened: string[] = [];
  const { list, slots, enter } = listWith([], {
    parse: {
      vk: async () => Promise.reject(new Error('Не та')),
      telegram: async (link) => {
        if (link.endsWith('/1')) throw new Error('Канал приватный');
        return { text: link, photos: [], source_url: link, source_name: '' };
      },
    },
    openComposer: ({ text, onAccepted }) => {
      opened.push(text);
      onAccepted?.();
    },
  });
  for (const number of [1, 2, 3]) enter(`t.me/gorod/${number}`);
  await list.sendAll();
  expect(opened).toEqual(['t.me/gorod/2']);
  expect(slots().flatMap(({ text, state }) => (text && !state ? text : []))).toEqual([
    't.me/gorod/1',
    't.me/gorod/3',
  ]);
  expect(said).toEqual(['#1: Канал приватный. Настройте API ID и Hash в разделе «Тг».']);
});

test('nobody is led away from what he has turned to while a post was being read', async () => {
  const opened: string[] = [];
  const { list, slots, enter } = listWith([], {
    isInFront: false,
    openComposer: ({ text }) => opened.push(text),
  });
  const id = enter('t.me/gorod/1');
  await Promise.all([list.toCreativity(id), list.toCreativity(id)]);
  expect(said).toEqual(['Пост по ссылке готов']);
  await list.sendAll();
  expect(said).toHaveLength(2);
  expect(opened).toEqual([]);
  expect(slots()[0]).toMatchObject({ id, text: 't.me/gorod/1' });
});

test('a link that has become a post in the composer is not left to be sent again', async () => {
  const { list, slots, enter } = listWith([], { openComposer: ({ onAccepted }) => onAccepted?.() });
  const [first = ''] = ['wall-1_1', 'wall-1_2'].map(enter);
  await list.toCreativity(first);
  expect(slots()[0]?.state).toBeUndefined();
  // The other link was never opened, so a post made from its address came from elsewhere.
  for (const post of ['1_2', '1_1']) list.removeUsed(`https://vk.com/wall-${post}`);
  expect(slots().map(({ state }) => state)).toEqual(['sent', undefined, undefined]);
});

test('a link whose post is being written in the composer goes out as it is only after a question', async () => {
  const { list, sent, enter } = listWith([], { openComposer: ({ onAccepted }) => onAccepted?.() });
  const asked = jest.spyOn(Alert, 'alert').mockImplementation((_title, _message, [no] = []) => {
    no?.onPress?.();
  });
  const [first = ''] = ['wall-1_1', 'wall-1_2'].map(enter);
  await list.toCreativity(first);
  const draft = { id: 'draft', media: { uploads: [] }, link: 'https://vk.com/wall-1_1' };
  await storeDraft(personalDraftStore(), draft as StoredDraft);
  await list.sendAll();
  await list.sendVk(first);
  expect(asked).toHaveBeenCalledTimes(2);
  expect(sent).toEqual([]);

  await deleteDraft(personalDraftStore(), 'draft');
  await list.sendAll();
  expect(sent).toHaveLength(2);
});

test('a link whose reply was lost is not sent a second time for another hour without a word', async () => {
  const { account, list, id } = await sendWithLost('reply');
  list.change(id, { scheduledAt: new Date(Date.now() + 3_600_000).toISOString() });
  await list.sendGarage(id);
  expect(said).toEqual([
    PUBLISH_UNKNOWN_TEXT,
    expect.stringContaining('уже в Гараже или на стене'),
  ]);
  expect(await account.log('POST', '/posts')).toHaveLength(1);
  // Who presses again wants both.
  await list.sendGarage(id);
  expect(await account.log('POST', '/posts')).toHaveLength(2);
});

test('a link goes out at its former hour only once the user knows that its post for another hour is out', async () => {
  const { account, list, id } = await sendWithLost('request');
  list.change(id, { scheduledAt: new Date(Date.now() + 3_600_000).toISOString() });
  await account.fault({ method: 'POST', path: '/posts', lost: 'reply' });
  await account.fault({ path: '/posts/by-request/*', skip: 1, status: 403, body: {} });
  await list.sendGarage(id);
  list.change(id, { scheduledAt: null });
  await list.sendGarage(id);
  expect(said.at(-1)).toContain('уже в Гараже или на стене');
  expect(await account.garage()).toHaveLength(1);
});

test('links whose earlier posts are being looked for can be stopped, and are not sent again', async () => {
  const { account, list } = await sendWithLost('reply');
  await account.fault({ path: '/posts/by-request/*', held: 'request' });
  const sending = list.sendAll();
  await waitFor(async () => {
    const asked = (await account.log('GET')).filter(({ isRunning }) => isRunning);
    expect(asked.map(({ path }) => path)).toEqual([expect.stringContaining('by-request')]);
  });
  list.stopSending();
  await sending;
  expect(said.at(-1)).toContain(PUBLISH_STOPPED_TEXT);
  expect(await account.log('POST', '/posts')).toHaveLength(1);
  await account.letGo();
});
