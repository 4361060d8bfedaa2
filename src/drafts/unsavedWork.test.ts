/*
 * Checks that a stored photo lasts as long as some kept work names it. Each test stores files and
 * drafts on the test device, then replaces, drops or forgets the work and compares the full list
 * of stored files.
 */
import { getStoredFileIds, storeFile } from '@/platform/files/storedFile';
import {
  type DraftStore,
  dropWork,
  forgetWork,
  keepWork,
  replaceWork,
  type UnsavedWork,
} from './unsavedWork';

const placeOf = (key: string): DraftStore => ({ key, isCurrent: () => true });

async function keepDraft(place: DraftStore, photo: string) {
  const file = { uri: `file:///gallery/${photo}.jpg`, name: `${photo}.jpg`, type: 'image/jpeg' };
  testDevice.files.set(file.uri, photo);
  await storeFile(photo, file.uri);
  const uploads = [{ id: photo, kind: 'photo' as const, place: 0, file }];
  const work: UnsavedWork = { id: `draft with ${photo}`, media: { uploads } };
  await keepWork(place, work);
  return work;
}

// The lists are compared whole, so a photo left by an earlier test would fail the next one.
beforeEach(() => testDevice.files.clear());

test('a photo goes on with the draft into the editor of its post, and ends with that', async () => {
  const place = placeOf('unsaved:draft:t:own');
  const draft = await keepDraft(place, 'sunset');
  // The next work names the same photo, so none is left over to delete.
  await replaceWork(place, draft.id, { ...draft, id: 'post' });
  expect(await getStoredFileIds()).toEqual(['sunset']);
  await dropWork(place, 'post');
  expect(await getStoredFileIds()).toEqual([]);
});

test('signing out takes the photos of that account’s drafts from the phone, and no others', async () => {
  const [own, others] = [placeOf('unsaved:draft:t:own'), placeOf('unsaved:draft:t:other')];
  await keepDraft(own, 'sunset');
  await keepDraft(others, 'soup');
  // The app ended between the copy of a photo and the draft that was to name it.
  testDevice.files.set('stray', 'photo');
  // "soup" stays because the draft under the other key, which is not passed here, still names it.
  await forgetWork([own.key]);
  expect(await getStoredFileIds()).toEqual(['soup']);
});
