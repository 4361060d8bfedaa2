import { AppState } from 'react-native';
import { describeLostDrafts } from './askToSignOut';
import { createPersistedForm, type FormDraft } from './createPersistedForm';
import { accountDraftStore, readDrafts } from './draftStore';

type Note = { title: string; text: string };

const store = accountDraftStore('button');

/** The editor of one record as it opens in a new run of the app. */
async function open(record: Note) {
  const drafts = (await readDrafts(store)) as FormDraft<Note, object>[];
  const form = createPersistedForm(store, 'note', record, drafts[0]);
  return { ...form, fields: form.store.getState };
}

function leaveApp() {
  for (const [, listener] of jest.mocked(AppState.addEventListener).mock.calls) {
    listener('background');
  }
}

test('what was typed is laid over a newer record until it is saved', async () => {
  const first = await open({ title: 'Афиша', text: 'Старый' });
  first.change({ text: 'Новый' });
  first.close();
  const next = await open({ title: 'Афиша недели', text: 'Старый' });
  expect(next.fields()).toEqual({ title: 'Афиша недели', text: 'Новый' });
  await next.finish();
  expect((await open({ title: 'Афиша', text: 'Новый' })).hasUnsent()).toBe(false);
});

test('a change is based on a save that has arrived although the app was killed', async () => {
  const first = await open({ title: 'Афиша', text: 'Старый' });
  first.change({ text: 'Новый' });
  first.close();
  const next = await open({ title: 'Афиша', text: 'Новый' });
  expect(next.getBefore()).toEqual({ title: 'Афиша', text: 'Новый' });
});

test('what was typed just before the user left the app is kept', async () => {
  const form = await open({ title: '', text: '' });
  form.change({ text: 'Последние слова' });
  leaveApp();
  // By now the system may have ended the app.
  expect(await readDrafts(store)).toMatchObject([{ fields: { text: 'Последние слова' } }]);
});

test.each([
  ['is stored when he leaves the app, if there is room again', undefined, 'Раз'],
  ['takes nothing from what he has written since', 'Два', 'Два'],
])('what the user has typed on a full phone %s', async (_what, later, kept) => {
  jest.spyOn(console, 'warn').mockImplementation();
  const full = jest.spyOn(testDevice.plain, 'set').mockImplementation(() => {
    throw new Error('database or disk is full');
  });
  const first = await open({ title: '', text: '' });
  first.change({ text: 'Раз' });
  first.close();
  await first.flush();
  full.mockRestore();
  if (later) {
    const next = await open({ title: '', text: '' });
    next.change({ text: later });
    await next.flush();
  }
  leaveApp();
  expect(await readDrafts(store)).toMatchObject([{ fields: { text: kept } }]);
});

test('work that was given up goes when its editor closes, unless the user has stayed and written on', async () => {
  const record = { title: '', text: '' };
  const first = await open(record);
  first.change({ text: 'Раз' });
  first.discard();
  first.change({ text: 'Раз, два' });
  first.close();
  const next = await open(record);
  expect(next.fields().text).toBe('Раз, два');
  next.discard();
  next.close();
  expect((await open(record)).fields()).toEqual(record);
});

test('a text that was typed and cleared can be brought back, over the record as it is by then', async () => {
  const record = { title: 'Афиша', text: '' };
  const first = await open(record);
  first.change({ text: 'Ярмарка' });
  first.stepBack.save({ to: { text: 'Ярмарка' }, from: { text: '' }, groupId: null });
  first.change({ text: '' });
  first.close();
  expect(await describeLostDrafts()).toBe('');
  const next = await open({ ...record, title: 'Афиша недели' });
  expect(next.fields().title).toBe('Афиша недели');
  expect(next.stepBack.read()?.to.text).toBe('Ярмарка');
  await next.markSaved(next.fields());
  expect(await readDrafts(store)).toEqual([]);
});
