/*
 * Exercises the local VK and the service over HTTP with one account, made once and shared by the
 * tests. What other people do comes through account.happens, calls to VK go through account.vk,
 * and faults or delays are set just before the request they should hit. State carries over from
 * test to test, so post ids are read from the wall when needed instead of being written down.
 */
import axios from 'axios';
import { TOWN } from '../demo/communities';
import { connectedAccount } from '../demo/connectedAccount';
import { type TestAccount, testAccount } from '../testing/testAccount';
import { testService } from '../testing/testService';

const service = testService();
let account: TestAccount;
beforeAll(async () => {
  account = await testAccount(service.url, { data: connectedAccount() });
});

test('who waits at VK hears what a subscriber does, and only in that community', async () => {
  const { server, key, ts } = await account.vk<Record<'server' | 'key' | 'ts', string>>(
    'groups.getLongPollServer',
    { group_id: TOWN },
    TOWN,
  );
  const wait = (from: string) =>
    axios
      .get(server, { params: { act: 'a_check', key, ts: from, wait: 5 } })
      .then(({ data }) => data);
  // Not awaited: the wait has to be open while the messages below are written, and awaiting it
  // here would hold the test before anything had happened.
  const reply = wait(ts);
  // The message to the other community goes first. If it leaked, the list below would begin with
  // it or be too long, as toMatchObject compares array lengths too.
  await account.happens('writes', { group: TOWN + 1, text: 'Не сюда' });
  await account.happens('writes', { group: TOWN, text: 'Когда ярмарка?' });
  const { updates, ts: next } = await reply;
  expect(updates).toMatchObject([
    { type: 'message_new', object: { message: { text: 'Когда ярмарка?', out: 0 } } },
  ]);

  // The fault is spent on one request: the wait after it gets a normal answer again.
  await account.fault({ path: '/vk-events/*', status: 502 });
  await expect(wait(next)).rejects.toThrow('502');
  // A ts that VK never gave out is answered with failed 1 and the current ts to go on from. That
  // still equals next, because nothing has happened since.
  expect(await wait('999')).toEqual({ failed: 1, ts: next });
});

test('a picture goes straight to VK and is saved there', async () => {
  const { upload_url } = await account.vk<{ upload_url: string }>('photos.getWallUploadServer', {
    group_id: TOWN,
  });
  const form = new FormData();
  form.append('photo', new Blob(['picture'], { type: 'image/jpeg' }), 'a.jpg');
  const { data } = await axios.post(upload_url, form);
  // The answer of the upload address is passed on whole, as it carries what saving needs to find
  // the picture.
  const [photo] = await account.vk<{ owner_id: number; sizes: { url: string }[] }[]>(
    'photos.saveWallPhoto',
    { group_id: TOWN, ...data },
  );
  expect(photo?.owner_id).toBe(-TOWN);
  expect((await axios.get(photo?.sizes[0]?.url ?? '')).data).toBe('picture');
  expect(await account.log('POST', '/vk-upload')).toHaveLength(1);
});

test('a publication under way is told as such; a link to a post of VK stands for that post', async () => {
  const { items } = await account.vk<{ items: { id: number; text: string }[] }>('wall.get', {
    owner_id: -TOWN,
  });
  const [linked] = items;
  const client_request_id = '01890000-0000-7000-8000-000000000001';
  const body = {
    client_request_id,
    text: `https://vk.com/wall-${TOWN}_${linked?.id}`,
    attachments: [],
    channels: [{ type: 'portal', target_id: String(TOWN) }],
  };
  // The delay keeps the publication unfinished long enough to ask about it.
  await account.fault({ method: 'POST', path: '/posts', delay: 400 });
  const headers = { Authorization: `Bearer ${account.accessToken}` };
  const sent = axios.post(`${service.url}/api/v1/posts`, body, { headers });
  const outcome = async () =>
    (await axios.get(`${service.url}/api/v1/posts/by-request/${client_request_id}`, { headers }))
      .status;
  // Waits until the service has logged the request. Asked earlier, the service might not know the
  // request id yet, and 202 would not be certain.
  while ((await account.log('POST', '/posts')).length === 0);
  expect(await outcome()).toBe(202);
  await sent;
  expect(await outcome()).toBe(200);
  // The garage holds the text of the linked post, not the address that was sent.
  expect(await account.request('GET', '/garage')).toMatchObject({
    items: [{ post_text: linked?.text }],
  });
});

test('an answer sent twice with one guid stands once; a deleted comment keeps its answers', async () => {
  const owner_id = -TOWN;
  const { items } = await account.vk<{ items: { id: number }[] }>('wall.get', { owner_id });
  const post_id = items[1]?.id;
  const asked = await account.happens<{ id: number }>('comments', {
    group: TOWN,
    post: post_id,
    text: 'Во сколько начало?',
  });
  const answer = {
    owner_id,
    post_id,
    message: 'В полдень',
    reply_to_comment: asked.id,
    guid: 'a1',
  };
  await account.vk('wall.createComment', answer, TOWN);
  // The same guid again, so the thread below must still count 1.
  await account.vk('wall.createComment', answer, TOWN);
  await account.vk('wall.deleteComment', { owner_id, comment_id: asked.id });
  const comments = await account.vk<{ items: object[] }>('wall.getComments', {
    owner_id,
    post_id,
    thread_items_count: 10,
  });
  // The deleted comment stays in the list, emptied and marked, because its answer hangs on it. The
  // answer's from_id is the community, in whose name it was sent.
  expect(comments.items.at(-1)).toMatchObject({
    deleted: true,
    text: '',
    thread: { count: 1, items: [{ text: 'В полдень', from_id: owner_id }] },
  });
});

test('the service renews a pinned post in its cycle', async () => {
  const owner_id = -TOWN;
  type Post = { id: number; text: string; is_pinned?: 1 };
  const wall = async () => (await account.vk<{ items: Post[] }>('wall.get', { owner_id })).items;
  const post_id = (await wall())[0]?.id;
  await account.vk('wall.pin', { owner_id, post_id });
  await account.request('POST', '/vk/pinned/config', {
    group_id: String(TOWN),
    text: 'Правила группы',
    republish_cycle_minutes: 30,
    interval_minutes: 0,
    current_post_id: post_id,
  });
  // The wall is read again only after this, when the renewal has been carried out.
  await account.finishWork();
  const [pinned] = await wall();
  expect(pinned).toMatchObject({ text: 'Правила группы', is_pinned: 1 });
  // A new id, together with the old one gone from the wall, shows that the post was published anew
  // and not edited in place.
  expect(pinned?.id).not.toBe(post_id);
  expect((await wall()).some(({ id }) => id === post_id)).toBe(false);
});
