import { getStoredFileIds, storeFile } from '@/platform/files/storedFile';
import { getDeviceKeys } from '@/platform/store/deviceStore';
import {
  type DraftStore,
  deleteDraft,
  deleteFilesOfDrafts,
  readDrafts,
  replaceDraft,
  type StoredDraft,
  storeDraft,
} from './draftStore';

const draftStore = (key: string): DraftStore => ({ key, isCurrent: () => true });

async function storePhotoDraft(store: DraftStore, photo: string) {
  const file = { uri: `file:///gallery/${photo}.jpg`, name: `${photo}.jpg`, type: 'image/jpeg' };
  testDevice.files.set(file.uri, photo);
  await storeFile(photo, file.uri);
  const uploads = [{ id: photo, kind: 'photo' as const, position: 0, file }];
  const draft: StoredDraft = { id: `draft with ${photo}`, media: { uploads } };
  await storeDraft(store, draft);
  return draft;
}

beforeEach(() => testDevice.files.clear());

test('a photo goes on with the draft into the editor of its post, and ends with that', async () => {
  const store = draftStore('unsaved:draft:t:own');
  const draft = await storePhotoDraft(store, 'sunset');
  await replaceDraft(store, draft.id, { ...draft, id: 'post' });
  expect(await getStoredFileIds()).toEqual(['sunset']);
  await deleteDraft(store, 'post');
  expect(await getStoredFileIds()).toEqual([]);
});

test('signing out takes the photos of that account’s drafts from the phone, and no others', async () => {
  const [own, others] = [draftStore('unsaved:draft:t:own'), draftStore('unsaved:draft:t:other')];
  await storePhotoDraft(own, 'sunset');
  await storePhotoDraft(others, 'soup');
  // The app ended between the copy of a photo and the draft that was to name it.
  testDevice.files.set('stray', 'photo');
  const keys = await getDeviceKeys();
  await deleteFilesOfDrafts(keys.filter((key) => key.startsWith(own.key)));
  expect(await getStoredFileIds()).toEqual(['soup']);
});

test('drafts too large for one value of Android’s storage are all read again, the newest last', async () => {
  const store = draftStore('unsaved:draft:t:large');
  const write = (id: string, size = 2 ** 20) =>
    storeDraft(store, { id, media: { uploads: [] }, text: 'а'.repeat(size) } as StoredDraft);
  for (const id of ['2', '1', '3', '2']) await write(id);
  await write('unreadable', 2 ** 22);
  jest.spyOn(console, 'warn').mockImplementation();
  expect((await readDrafts(store)).map(({ id }) => id)).toEqual(['1', '3', '2']);
});
