import { changeAccountSession, newAccountSessionId } from '@/core/session/accountSession';
import { onToast } from '@/core/toast';
import { newPollForm } from '@/drafts/media/pollForm';
import { newProductForm } from '@/drafts/media/productForm';
import type { MediaDraft, UnfinishedMedia } from '@/drafts/media/unfinishedMedia';
import type { PostAttachment } from '@/records/posts/postFields';
import type { CommunityApi, CreatedProduct } from './CommunityApi';
import { createMediaUploads, type MediaHost } from './createMediaUploads';
import type { MediaApi, UploadedFile } from './MediaApi';

type Request = { signal: AbortSignal; answer: (reply: UploadedFile) => void };

const turn = () => new Promise((resolve) => setTimeout(resolve, 20));

/** An editor whose uploads are answered by hand, in any order. */
function openEditor(options: Partial<MediaHost> = {}) {
  const requests: Request[] = [];
  const lists: string[] = [];
  const uploading: boolean[] = [];
  const uploadPhoto: MediaApi['uploadPhoto'] = (_, { signal } = {}) =>
    new Promise((answer) => requests.push({ signal: signal as AbortSignal, answer }));
  const host: MediaHost = {
    api: { uploadPhoto } as MediaApi,
    disabled: false,
    onChange: (list: PostAttachment[]) => lists.push(list.map(({ url }) => url).join(' ')),
    onUploadingChange: (isUploading) => uploading.push(isUploading),
    ...options,
  };
  const uploads = createMediaUploads([], host);
  uploads.open();
  return { host, uploads, requests, lists, uploading };
}

function photos(...names: string[]) {
  return names.map((name) => {
    const uri = `file:///cache/${name}`;
    globalThis.testDevice.files.set(uri, name);
    return { uri, name };
  });
}

test('photos go up one after another, in the order of choosing', async () => {
  const { uploads, requests, lists, uploading } = openEditor();
  await uploads.pick('photo', photos('a', 'b'));
  expect(requests).toHaveLength(1);
  requests[0]?.answer({ url: 'A' });
  await turn();
  expect(uploading).toEqual([true]);
  requests[1]?.answer({ url: 'B' });
  await turn();
  expect(lists.at(-1)).toBe('A B');
  expect(uploading).toEqual([true, false]);
  // Nothing of the files stays behind.
  expect([...globalThis.testDevice.files.keys()]).toEqual([]);
});

test('an address that was typed and not added goes along with a save, or holds it back', () => {
  const { uploads, lists } = openEditor();
  const type = (address: string) => uploads.dispatch({ type: 'typed', forms: { address } });
  type('example');
  expect(uploads.addAddress()).toBe(false);
  type('https://example.com/a.jpg');
  expect(uploads.addAddress()).toBe(true);
  expect(uploads.addAddress()).toBe(true);
  expect(lists).toEqual(['https://example.com/a.jpg']);
});

test('uploads stop while the post may not change, and start again', async () => {
  const { host, uploads, requests, lists, uploading } = openEditor();
  await uploads.pick('photo', photos('a'));
  uploads.setHost({ ...host, disabled: true });
  expect(requests[0]?.signal.aborted).toBe(true);
  requests[0]?.answer({ url: 'late' });
  await turn();
  uploads.setHost(host);
  await turn();
  requests[1]?.answer({ url: 'A' });
  await turn();
  expect(lists).toEqual(['A']);
  expect(uploading).toEqual([true, false, true, false]);
});

test('a photo that the gallery hands over once the post is out is dropped, which the user learns', async () => {
  const told: string[] = [];
  onToast(({ message }) => told.push(message));
  const { host, uploads } = openEditor();
  uploads.setHost({ ...host, disabled: true });
  await uploads.pick('photo', photos('a'));
  expect(told).toEqual(['Выбранные файлы не добавлены']);
  expect(uploads.getState().cards).toEqual([]);
  expect([...globalThis.testDevice.files.keys()]).toEqual([]);
});

test('one press repeats all failed uploads, each of them once', async () => {
  const { uploads, requests, lists } = openEditor();
  await uploads.pick('photo', photos('a', 'b'));
  for (const at of [0, 1]) {
    // Without an address it has failed.
    requests[at]?.answer({ url: '' });
    await turn();
  }
  const id = uploads.getState().cards[1]?.id ?? '';
  for (const _ of [1, 2]) uploads.retry(id);
  await turn();
  for (const at of [2, 3]) {
    requests[at]?.answer({ url: `${at}` });
    await turn();
  }
  expect(lists.at(-1)).toBe('2 3');
  expect(requests).toHaveLength(4);
});

test.each([
  ['the editor closed', (uploads: ReturnType<typeof createMediaUploads>) => uploads.close()],
  ['the account changed', () => changeAccountSession(newAccountSessionId())],
])('an answer that comes after %s changes nothing', async (_, leave) => {
  const { uploads, requests, lists } = openEditor();
  await uploads.pick('photo', photos('a', 'b'));
  leave(uploads);
  for (const { answer } of requests) answer({ url: 'late' });
  await turn();
  expect(lists).toEqual([]);
  expect(requests).toHaveLength(1);
  uploads.close();
});

test('a poll on its way when the community changes stays behind, and is made again on request', async () => {
  const asked: string[] = [];
  const answers: (() => void)[] = [];
  const createPoll: CommunityApi['createPoll'] = ({ group_id }) => {
    asked.push(group_id);
    return new Promise((answer) => answers.push(() => answer({ vk_ref: `poll-${group_id}_1` })));
  };
  const createCommunity = (groupId: string) => ({ groupId, api: { createPoll } as CommunityApi });
  const attached: unknown[] = [];
  const { host, uploads, uploading } = openEditor({
    community: createCommunity('1'),
    onChange: (list) => attached.push(...list),
  });
  const poll = { ...newPollForm(), question: 'Какой хлеб?', answers: ['Ржаной', 'Белый'] };
  void uploads.addPoll(poll);
  expect(uploading).toEqual([true]);
  uploads.setHost({ ...host, community: createCommunity('2') });
  answers[0]?.();
  await turn();
  expect(attached).toEqual([]);

  const [failed] = uploads.getState().cards;
  expect(failed?.upload).toMatchObject({ status: 'failed', poll });
  uploads.retry(failed?.id ?? '');
  answers[1]?.();
  await turn();
  expect(asked).toEqual(['1', '2']);
  expect(attached).toMatchObject([{ type: 'poll', vk_ref: 'poll-2_1', title: 'Какой хлеб?' }]);
  expect(uploading.at(-1)).toBe(false);
});

test('a product that is made while the post moves to another community stays behind', async () => {
  let answer = (_: CreatedProduct) => {};
  const marketCreate: CommunityApi['marketCreate'] = () =>
    new Promise((resolve) => {
      answer = resolve;
    });
  const createCommunity = (groupId: string) => ({ groupId, api: { marketCreate } as CommunityApi });
  const { host, uploads, lists } = openEditor({ community: createCommunity('1') });
  const product = { ...newProductForm(), name: 'Каравай', price: '100', categoryId: 1 };
  uploads.dispatch({ type: 'typed', forms: { product } });
  const added = uploads.addProduct();
  await turn();
  uploads.setHost({ ...host, community: createCommunity('2') });
  answer({ vk_ref: 'market-1_1', name: 'Каравай', price: 100 });
  expect(await added).toBe(true);
  expect(lists).toEqual([]);
});

test("a product's photos go up again for the community that the post moves to", async () => {
  const asked: string[] = [];
  const marketUploadPhoto: CommunityApi['marketUploadPhoto'] = async (_, { groupId }) => {
    asked.push(groupId);
    return { photo_id: asked.length };
  };
  const createCommunity = (groupId: string) => ({
    groupId,
    api: { marketUploadPhoto } as CommunityApi,
  });
  const { host, uploads } = openEditor({ community: createCommunity('1') });
  uploads.dispatch({ type: 'typed', forms: { product: newProductForm() } });
  await uploads.product.addPhotos(photos('pie'));
  uploads.setHost({ ...host, community: createCommunity('2') });
  await turn();
  expect(asked).toEqual(['1', '2']);
});

test("a draft's uploads go on in its next editor", async () => {
  let kept: UnfinishedMedia = { uploads: [] };
  const draft: MediaDraft = {
    read: () => kept,
    save: (media) => {
      kept = media;
    },
    flush: async () => {},
  };
  const first = openEditor({ draft });
  await first.uploads.pick('photo', photos('a', 'b'));
  first.requests[0]?.answer({ url: 'A' });
  await turn();
  first.uploads.close();

  const next = openEditor({ draft });
  await next.uploads.restore();
  await turn();
  expect(next.requests).toHaveLength(1);
  next.uploads.close();
});
