import { createAutosave } from './createAutosave';
import { accountDraftStore, readDrafts, type StoredDraft } from './draftStore';

test('after a draft that a full phone has refused, the editor goes on with one that another had begun', async () => {
  jest.spyOn(console, 'warn').mockImplementation();
  const store = accountDraftStore('creativity_draft_backup');
  const write = (id: string, text: string) => ({ id, media: { uploads: [] }, text }) as StoredDraft;
  await createAutosave(store, () => write('second', 'Раз')).flush();
  let draft = write('first', 'Афиша');
  const { flush } = createAutosave(store, () => draft);
  const full = jest.spyOn(testDevice.plain, 'set').mockImplementation(() => {
    throw new Error('database or disk is full');
  });
  await flush();
  full.mockRestore();
  draft = write('second', 'Раз, два');
  await flush();
  expect(await readDrafts(store)).toEqual([draft]);
});
