import { cleanup, waitFor } from '@testing-library/react-native';
import { Alert } from 'react-native';
import { createVkProxyApi } from '@/core/api/vkProxy';
import { queryClient } from '@/core/cache/sessionCache';
import { changeAccountSession } from '@/core/session/accountSession';
import { PUBLISH_UNKNOWN_TEXT } from '@/garage/data/writes/publishPost';
import { generateUuidv7 } from '@/records/idsAndTimes';
import type { Post } from '@/records/posts/posts';
import { fastForward } from '@/testing/fastForward';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { collectToasts } from '@/testing/testGarage';
import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { FIRST_PERSON } from '../../../service/demo/people';
import type { TestAccount } from '../../../service/testing/testAccount';
import { testService } from '../../../service/testing/testService';
import { type KeptPost, vkDoc, vkPhoto, vkVideo } from '../../../service/vk/vkRecords';
import { wallPost } from '../../../service/vk/wallRecords';
import { fetchPinned, getPinContent } from './pinnedPost';
import { getLostParts } from './pinParts';
import { type PinForm, usePinForm } from './usePinForm';
import { usePinWrites } from './usePinWrites';

const service = testService();
const vk = createVkProxyApi('admin');
const groupId = String(TOWN);

type Opened = {
  settings?: Parameters<typeof connectedAccount>[0];
  /** How the server renews the pin. */
  renewal?: { text: string; republish_cycle_minutes: number };
  others?: KeptPost[];
};

type OpenedPin = ReturnType<typeof usePinWrites>;

async function openPin(
  fields: Partial<KeptPost> = {},
  { settings, renewal, others = [] }: Opened = {},
) {
  const pin = { id: 900, owner_id: -TOWN, text: 'Правила 25', is_pinned: 1 as const };
  const posts = [wallPost({ ...pin, ...fields }), ...others];
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(settings), vk: { posts } },
  });
  if (renewal) await saveConfig(account, { ...renewal, current_post_id: 900 });
  return { account, result: await openEditor(), toasts: collectToasts() };
}

async function openEditor() {
  const loaded = await fetchPinned(queryClient, vk, groupId);
  const { result } = await renderSignedIn(() => {
    const form = usePinForm(groupId, loaded) as PinForm;
    return { form, ...usePinWrites({ vk, groupId, loaded, form }) };
  });
  await waitFor(() => expect(result.current.form).toBeDefined());
  return result;
}

const saveConfig = (account: TestAccount, config: object) =>
  account.request('POST', '/vk/pinned/config', {
    group_id: groupId,
    interval_minutes: 5,
    ...config,
  });

const readWall = async (account: TestAccount) =>
  (await account.wall(TOWN)).map(({ text, is_pinned }) => (is_pinned ? `📌 ${text}` : text));

test('a new pin is published without a notification to the subscribers', async () => {
  const { account, result, toasts } = await openPin();
  result.current.form.change({ text: 'Правила 26' });
  await result.current.replace();
  expect(toasts).toEqual(['Закреп обновлён']);
  const [request] = await account.log('POST', '/posts');
  expect(request?.body).toMatchObject({ text: 'Правила 26', mute_notifications: true });
});

test.each([
  ['correction is replaced', { message: 'Правила 25, п. 1' }, 'тоже изменили'],
  ['addition is dropped', { message: 'Правила 25', mark_as_ads: 1 }, 'пометка о рекламе'],
])('a colleague’s %s only if the user agrees', async (_, edit, told) => {
  const asked = jest.spyOn(Alert, 'alert').mockImplementation(() => {});
  const { account, result } = await openPin();
  result.current.form.change({ text: 'Правила 26' });
  await account.vk('wall.edit', { owner_id: -TOWN, post_id: 900, ...edit });
  void result.current.replace();
  await waitFor(() => expect(asked.mock.lastCall?.[1]).toContain(told));
  expect(await account.log('POST', '/posts')).toEqual([]);
});

test('an uploaded photo can be taken off a pin whose renewal was not saved', async () => {
  const { account, result } = await openPin();
  const photo = { type: 'photo', url: '/uploads/drawn/sea-1-900x700.svg' } as const;
  result.current.form.change({ attachments: [photo] });
  await account.fault({ method: 'POST', path: '/vk/pinned/config', status: 403, body: {} });
  await result.current.replace();
  result.current.form.change({ attachments: [] });
  await waitFor(() => expect(result.current.busy).toBeNull());
  await result.current.replace();
  expect((await account.wall(TOWN)).map(({ attachments }) => attachments)).toEqual([[]]);
});

test('a pin that VK refuses to delete stays, and is not called deleted', async () => {
  const { account, result, toasts } = await openPin();
  const refusal = { error: { error_code: 15, error_msg: 'Access denied' } };
  await account.fault({ path: '/vk/proxy', vk: 'wall.delete', status: 200, body: refusal });
  const onDeleted = jest.fn();
  await result.current.remove(onDeleted);
  expect(toasts).toEqual([expect.stringContaining('не хватает прав')]);
  expect(onDeleted).not.toHaveBeenCalled();
  expect(result.current.post?.id).toBe(900);
});

test('a renewal that the service refuses is not shown as chosen', async () => {
  const { account, result, toasts } = await openPin();
  await account.fault({
    method: 'POST',
    path: '/vk/pinned/config',
    status: 422,
    body: { detail: 'Слишком часто' },
  });
  await result.current.changeCycles({ republish_cycle_minutes: 30 });
  expect(toasts).toEqual(['Авто-обновление не изменено. Слишком часто']);
  await waitFor(() => expect(result.current.busy).toBeNull());
  expect(result.current.cycles.republish_cycle_minutes).toBe(0);
});

test('a renewal that may have arrived stays as chosen', async () => {
  const { account, result, toasts } = await openPin();
  const path = '/vk/pinned/config';
  await account.fault({ method: 'POST', path, lost: 'reply', outage: 60_000 });
  await fastForward(result.current.changeCycles({ republish_cycle_minutes: 30 }));
  expect(toasts).toEqual([expect.stringContaining('Возможно, авто-обновление не изменено')]);
  expect(result.current.cycles.republish_cycle_minutes).toBe(30);
});

test('a new pin begins as the old one was, but for a reader’s signature; what it can’t have is named', async () => {
  const options = {
    comments_disabled: 1 as const,
    signer_id: FIRST_PERSON,
    copyright: { link: 'https://example.com/a', name: '', type: 'link' },
    geo: { coordinates: '55.5 37.5' },
  };
  const { account, result } = await openPin({ ...options, marked_as_ads: 1 });
  const { post } = result.current;
  expect(post && getLostParts(post)).toEqual(['подпись', 'пометка о рекламе']);
  await result.current.replace();
  const [request] = await account.log('POST', '/posts');
  expect(request?.body).toMatchObject({
    ...{ close_comments: true, signed: false, copyright: 'https://example.com/a' },
    ...{ geo_lat: 55.5, geo_lng: 37.5 },
  });
});

test('private documents and other people’s videos get on the new pin', async () => {
  const { doc } = vkDoc(FIRST_PERSON, 5, 'Смета.pdf');
  const { video } = vkVideo(FIRST_PERSON, 'sea', 6, 'Шторм');
  const attachments = [
    { type: 'doc', doc: { ...doc, access_key: 'a1' } },
    { type: 'video', video: { ...video, access_key: 'b2' } },
  ];
  const { account, result, toasts } = await openPin({ attachments });
  await result.current.replace();
  expect(toasts).toEqual(['Закреп обновлён']);
  const [pin] = await account.wall(TOWN);
  expect(pin?.attachments.map(({ type }) => type)).toEqual(['doc', 'video']);
});

test.each([
  ['tags', { utm_enabled: true }, /^📌 На https:.*utm_source=vk/],
  ['short links', { shorten_links: true }, /^📌 На https:..vk.cc.\w+$/],
])(
  'a pin goes out as typed again, without a question, whatever %s the service makes',
  async (_what, settings, shown) => {
    const { account, result, toasts } = await openPin({}, { settings });
    result.current.form.change({ text: 'На https://example.com/a' });
    await result.current.replace();
    expect(await readWall(account)).toEqual([expect.stringMatching(shown)]);
    const reopened = await fetchPinned(queryClient, vk, groupId);
    expect(getPinContent(reopened)?.text).toBe('На https://example.com/a');
    await waitFor(() => expect(result.current.busy).toBeNull());
    await result.current.replace();
    expect(toasts).toEqual(['Закреп обновлён', 'Закреп обновлён']);
  },
);

const news = wallPost({ id: 901, owner_id: -TOWN, text: 'Новость' });

test('a post that a colleague has pinned and renews meanwhile stays, and the old pin goes', async () => {
  const { account, result } = await openPin({}, { others: [news] });
  await account.vk('wall.pin', { owner_id: -TOWN, post_id: 901 });
  const theirs = { text: 'Новость', republish_cycle_minutes: 30 };
  await saveConfig(account, { ...theirs, current_post_id: 901 });
  result.current.form.change({ text: 'Правила 26' });
  await result.current.replace();
  expect(await readWall(account)).toEqual(['📌 Правила 26', 'Новость']);
  expect(result.current.cycles.republish_cycle_minutes).toBe(0);
});

test.each([
  ['the old pin is deleted', (pin: OpenedPin) => pin.remove(() => {})],
  [
    'a cycle is chosen for it',
    (pin: OpenedPin) => pin.changeCycles({ republish_cycle_minutes: 60 }),
  ],
  ['its cycle is ended', (pin: OpenedPin) => pin.changeCycles({ republish_cycle_minutes: 0 })],
])('what a colleague has pinned meanwhile is still renewed when %s', async (_what, act) => {
  const renewal = { text: 'Правила 25', republish_cycle_minutes: 30 };
  const { account, result } = await openPin({}, { others: [news], renewal });
  await account.vk('wall.pin', { owner_id: -TOWN, post_id: 901 });
  const theirs = { text: 'Новость', republish_cycle_minutes: 180, current_post_id: 901 };
  await saveConfig(account, theirs);
  await act(result.current);
  expect(await account.request('GET', `/vk/pinned/config/${groupId}`)).toMatchObject(theirs);
});

test('a pin that is deleted brings back none that was renewed before it', async () => {
  const renewal = { text: 'Правила 25', republish_cycle_minutes: 30 };
  const others = [{ ...news, is_pinned: 1 as const }];
  const { account, result } = await openPin({ is_pinned: undefined }, { others, renewal });
  await result.current.remove(() => {});
  await account.finishWork();
  expect(await readWall(account)).toEqual(['Правила 25']);
});

const CAPTCHA = {
  ...{ path: '/vk/proxy', status: 200 },
  body: { error: { error_code: 14, error_msg: 'Captcha needed' } },
};

test('an old pin that stays is told, also when its renewal was not replaced', async () => {
  const { account, result, toasts } = await openPin();
  const config = { method: 'POST', path: '/vk/pinned/config', status: 403, body: {} } as const;
  await account.fault(config, { ...CAPTCHA, vk: 'wall.delete' });
  await result.current.replace();
  expect(toasts).toEqual([
    expect.stringContaining('авто-обновление не сохранилось'),
    expect.stringContaining('удалите его со стены'),
  ]);
});

test('a post left on the wall unpinned goes with the next pin, even if that needs two presses', async () => {
  const { account, result } = await openPin();
  const press = async (text: string) => {
    result.current.form.change({ text });
    await result.current.replace();
    await waitFor(() => expect(result.current.busy).toBeNull());
  };
  await account.fault({ ...CAPTCHA, vk: 'wall.pin', times: 2 }, { ...CAPTCHA, vk: 'wall.delete' });
  await press('Правила 26');
  await press('Правила 27');
  await press('Правила 27');
  expect(await readWall(account)).toEqual(['📌 Правила 27']);
});

test('without a pin too, what the first of two failed attempts has left on the wall goes', async () => {
  const { account, result } = await openPin({ is_pinned: undefined });
  const press = async (text: string) => {
    result.current.form.change({ text });
    await result.current.replace();
    await waitFor(() => expect(result.current.busy).toBeNull());
  };
  await account.fault({ ...CAPTCHA, vk: 'wall.pin' }, { ...CAPTCHA, vk: 'wall.delete' });
  await press('Правила 26');
  await account.fault({ method: 'POST', path: '/posts', lost: 'request' });
  await press('Правила 27');
  await press('Правила 27');
  expect(await readWall(account)).toEqual(['📌 Правила 27', 'Правила 25']);
});

test('what was the pin when an attempt got lost stays as an ordinary post', async () => {
  jest.spyOn(Alert, 'alert').mockImplementation((_title, _text, buttons) => {
    buttons?.at(-1)?.onPress?.();
  });
  const { account, result } = await openPin({}, { others: [news] });
  result.current.form.change({ text: 'Правила 26' });
  await account.fault({ method: 'POST', path: '/posts', lost: 'request' });
  await result.current.replace();
  await account.vk('wall.pin', { owner_id: -TOWN, post_id: 901 });
  await cleanup();
  const reopened = await openEditor();
  await reopened.current.replace();
  expect(await readWall(account)).toEqual(['📌 Правила 26', 'Правила 25']);
});

test('a new post that VK neither pins nor deletes is told, and pinned by the next press', async () => {
  const { account, result, toasts } = await openPin();
  result.current.form.change({ text: 'Правила 26' });
  await account.fault({ ...CAPTCHA, vk: 'wall.pin' }, { ...CAPTCHA, vk: 'wall.delete' });
  await result.current.replace();
  expect(toasts).toEqual([
    expect.stringMatching(
      /^Пост вышел, но не закреплён\. ВКонтакте хочет.* второго поста не будет/,
    ),
  ]);
  await waitFor(() => expect(result.current.busy).toBeNull());
  await result.current.replace();
  expect(toasts.at(-1)).toBe('Закреп обновлён');
  expect(await readWall(account)).toEqual(['📌 Правила 26']);
});

test('a pin that was unpinned at VK is renewed no more once its cycle is off', async () => {
  const renewal = { text: 'Правила {год}', republish_cycle_minutes: 30 };
  const { account, result } = await openPin({ is_pinned: undefined }, { renewal });
  await result.current.changeCycles({ republish_cycle_minutes: 0 });
  const ended = { ...renewal, republish_cycle_minutes: 0, current_post_id: 900 };
  expect(await account.request('GET', `/vk/pinned/config/${groupId}`)).toMatchObject(ended);
});

test.each([
  [
    'the service renews the old one right after, whose copy goes',
    (account: TestAccount) => account.finishWork(),
    ['📌 Правила 26'],
  ],
  [
    'a colleague replaces the old one too, whose post stays',
    async (account: TestAccount) => {
      const theirs = { text: 'Чужие правила', republish_cycle_minutes: 30 };
      const channels = [{ type: 'portal', target_id: groupId, post_immediately: true }];
      const body = { text: theirs.text, attachments: [], channels };
      const { vk_post_ids } = await account.request<Post>('POST', '/posts', body);
      await saveConfig(account, { ...theirs, current_post_id: vk_post_ids[0] });
      await account.vk('wall.delete', { owner_id: -TOWN, post_id: 900 });
    },
    ['📌 Правила 26', 'Чужие правила'],
  ],
  [
    'the question about the old one gets no reply',
    (account: TestAccount) =>
      account.fault({ path: '/vk/proxy', vk: 'wall.getById', lost: 'reply' }),
    ['📌 Правила 26'],
  ],
])('a new post stays pinned when %s', async (_what, happen, wall) => {
  const renewal = { text: 'Правила 25', republish_cycle_minutes: 30 };
  const { account, result, toasts } = await openPin({}, { renewal });
  result.current.form.change({ text: 'Правила 26' });
  await account.fault({ path: '/vk/proxy', vk: 'wall.pin', held: 'reply' });
  const replacing = result.current.replace();
  await waitFor(async () => expect(await readWall(account)).toContain('📌 Правила 26'));
  await happen(account);
  await account.letGo();
  await replacing;
  expect(toasts).toEqual(['Закреп обновлён']);
  expect(await readWall(account)).toEqual(wall);
});

/** Replaces a pin that has a photo; the fault meets the first request for the new one. */
async function replaceWithPhoto(fault: object) {
  const opened = await openPin({ attachments: [vkPhoto(-TOWN, 'town', 1)] });
  const { account, result } = opened;
  await account.fault({ path: '/vk/proxy', vk: 'wall.pin', held: 'reply' });
  const replacing = result.current.replace();
  await waitFor(async () => expect((await account.wall(TOWN))[0]?.is_pinned).toBe(1));
  await account.fault({ path: '/vk/proxy', vk: 'wall.getById', ...fault });
  await account.letGo();
  await fastForward(replacing);
  return opened;
}

test('a new pin that VK shows only a moment later keeps its photo when it is renewed', async () => {
  const { account } = await replaceWithPhoto({ status: 200, body: { response: { items: [] } } });
  expect(await account.request('GET', `/vk/pinned/config/${groupId}`)).toMatchObject({
    attachments_str: expect.stringContaining('photo'),
  });
});

test('while VK doesn’t show the new pin, the old one is not renewed either', async () => {
  const renewal = { text: 'Правила 25', republish_cycle_minutes: 30 };
  const { account, result, toasts } = await openPin({}, { renewal });
  result.current.form.change({ text: 'Правила 26' });
  await account.fault({ path: '/vk/proxy', vk: 'wall.pin', held: 'reply' });
  const replacing = result.current.replace();
  await waitFor(async () => expect(await readWall(account)).toContain('📌 Правила 26'));
  const nothing = { status: 200, body: { response: { items: [] } } };
  // The first question is about the old one.
  await account.fault(
    { path: '/vk/proxy', vk: 'wall.getById', ...nothing, skip: 1, times: 2 },
    { ...CAPTCHA, vk: 'wall.delete' },
  );
  await account.letGo();
  await fastForward(replacing);
  expect(toasts[0]).toContain('Выберите цикл ещё раз');
  await account.finishWork();
  expect(await readWall(account)).toEqual(['📌 Правила 26', 'Правила 25']);
});

test('a new pin that could not be loaded is replaced without a question', async () => {
  // Nobody would answer it.
  jest.spyOn(Alert, 'alert').mockImplementation(() => {});
  const { account, result, toasts } = await replaceWithPhoto({ lost: 'reply', outage: 60_000 });
  await account.clearFaults();
  await waitFor(() => expect(result.current.busy).toBeNull());
  void result.current.replace();
  await waitFor(() => expect(toasts.at(-1)).toBe('Закреп обновлён'));
});

test('a renewal whose attachments may not have arrived is saved again', async () => {
  const attachments = [vkPhoto(-TOWN, 'town', 1)];
  const { account, result, toasts } = await openPin({ attachments });
  await account.fault({ method: 'POST', path: '/vk/pinned/config', lost: 'request' });
  await result.current.changeCycles({ republish_cycle_minutes: 60 });
  expect(toasts).toEqual([]);
  expect(await account.request('GET', `/vk/pinned/config/${groupId}`)).toMatchObject({
    ...{ republish_cycle_minutes: 60, attachments_str: expect.stringContaining('photo') },
  });
});

test('a pin whose reply was lost is not published twice while nobody can tell whether it is out', async () => {
  const { account, result, toasts } = await openPin();
  result.current.form.change({ text: 'Правила 26' });
  await account.fault({ method: 'POST', path: '/posts', lost: 'reply' });
  await account.fault({ path: '/posts/by-request/*', status: 403, body: {}, times: 2 });
  for (let press = 0; press < 3; press++) {
    await result.current.replace();
    await waitFor(() => expect(result.current.busy).toBeNull());
  }
  expect(toasts).toEqual([
    PUBLISH_UNKNOWN_TEXT,
    expect.stringContaining('Возможно, закреп не обновлён'),
    'Закреп обновлён',
  ]);
  expect(await account.log('POST', '/posts')).toHaveLength(1);
  expect((await account.wall(TOWN)).map(({ text }) => text)).toEqual(['Правила 26']);
});

test.each([
  ['the renewal is saved', { method: 'POST', path: '/vk/pinned/config', vk: undefined }],
  ['the old pin is deleted', { method: 'POST', path: '/vk/proxy', vk: 'wall.delete' }],
])('an account that changes while %s leaves no message to the next one', async (_what, request) => {
  const { account, result, toasts } = await openPin();
  result.current.form.change({ text: 'Правила 26' });
  await account.fault({ ...request, held: 'request' });
  const replacing = result.current.replace();
  await waitFor(async () => {
    const running = (await account.log('POST', request.path)).filter((each) => each.isRunning);
    expect(JSON.stringify(running)).toContain(request.vk ?? 'current_post_id');
  });
  changeAccountSession(generateUuidv7());
  await account.letGo();
  await replacing;
  expect(toasts).toEqual([]);
});
