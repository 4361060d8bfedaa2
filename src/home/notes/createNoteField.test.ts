/*
 * Runs the note field against a test service and checks both what the field shows and what the
 * service has stored after refusals, lost replies and changes from another device. `signIn` has to
 * come first, because the field takes its draft store and query client from the session. A second
 * `openField` stands for a restart of the app: the new field knows only what the device has kept.
 */
import { getSessionCache } from '@/core/cache/sessionCache';
import { accountDraftStore } from '@/drafts/draftStore';
import type { Note } from '@/records/notes';
import { fastForward } from '@/testing/fastForward';
import { signInTestAccount } from '@/testing/testSignIn';
import { testService } from '../../../service/testing/testService';
import { createNoteField } from './createNoteField';

const service = testService();

async function signIn(...texts: string[]) {
  const data = { notes: texts.map((text) => ({ text })) };
  const account = await signInTestAccount(service.url, { data });
  const stored = async () =>
    (await account.request<{ items: Note[] }>('GET', '/notes')).items.map(({ text }) => text);
  const [note] = (await account.request<{ items: Note[] }>('GET', '/notes')).items;
  // Without texts there is no first note, and `note` is undefined in spite of the cast.
  return { account, stored, note: note as Note };
}

/** The field as the app has it after a start. */
async function openField() {
  const field = createNoteField(accountDraftStore('notes'), getSessionCache().queryClient);
  await field.restore();
  // `shown` reads the store at each call, so it follows the field after later saves.
  return { ...field, shown: () => field.store.getState().draft.text };
}

test('a note being typed, a refused edit and a refused note come back one after another, also after a restart', async () => {
  const { account, stored, note } = await signIn('Старая');
  const field = await openField();
  await account.fault({ path: '/notes*', method: 'POST', status: 422 });
  await account.fault({ path: '/notes/*', method: 'PATCH', status: 422 });
  field.write('Отказ');
  // Not awaited: `save` takes the text out of the field before its first pause, so the edit can
  // begin while this request is still under way.
  const refused = field.save();
  field.edit(note);
  field.write('Новая правка');
  const refusedEdit = field.save();
  field.write('Печатаю');
  await Promise.all([refused, refusedEdit]);
  // Both refused texts had to wait, because the field was in use.
  expect(field.shown()).toBe('Печатаю');
  await field.flush();

  const next = await openField();
  const seen = [];
  // Each save frees the field for the next waiting draft, so three rounds show all three. Their
  // order isn't part of the test, hence the sorting.
  for (let i = 0; i < 3; i++) {
    seen.push(next.shown());
    await next.save();
  }
  expect(seen.sort()).toEqual(['Новая правка', 'Отказ', 'Печатаю']);
  expect(next.shown()).toBe('');
  expect((await stored()).sort()).toEqual(['Новая правка', 'Отказ', 'Печатаю']);
});

test('a new note makes room for an edit, and returns when that is given up', async () => {
  const { note } = await signIn('Старая');
  const field = await openField();
  field.write('Печатаю');
  // The unsaved text moves to the waiting drafts, from which `cancel` fetches it back.
  field.edit(note);
  expect(field.shown()).toBe('Старая');
  field.cancel();
  expect(field.shown()).toBe('Печатаю');
});

test.each([
  ['the reply is lost', { lost: 'reply' }],
  ['a gateway gives up', { status: 504, acts: true }],
] as const)('one note when %s, the look fails too and the app ends', async (_, fault) => {
  const { account, stored } = await signIn();
  const field = await openField();
  await account.fault({ path: '/notes', method: 'POST', ...fault });
  await account.fault({ path: '/notes', method: 'GET', skip: 1, status: 503, times: 99 });
  field.write('Молоко');
  await fastForward(field.save());
  expect(field.shown()).toBe('Молоко');
  await account.clearFaults();
  // The service can be asked again, so restoring finds the note there and drops its draft. The
  // save that follows has an empty field and sends nothing, which leaves one note.
  const next = await openField();
  expect(next.shown()).toBe('');
  await field.save();
  expect(await stored()).toEqual(['Молоко']);
});

test('an edit that was refused undoes no later one of the same note', async () => {
  const { account, stored, note } = await signIn('Старая');
  const field = await openField();
  // The delay lets the second edit begin before the first is refused.
  await account.fault({ path: '/notes/*', method: 'PATCH', status: 500, delay: 100 });
  field.edit(note);
  field.write('Первая');
  const first = field.save();
  field.edit({ ...note, text: 'Первая' });
  field.write('Первая и вторая');
  await first;
  // This is save number 2. Once it succeeds, the refused draft of the same note, which carries
  // number 1, is dropped and doesn't return to the field.
  await field.save();
  expect(field.shown()).toBe('');
  expect(await stored()).toEqual(['Первая и вторая']);
});

test('the text of a note that another device has deleted can be saved as a new one', async () => {
  const { account, stored, note } = await signIn('Старая');
  const field = await openField();
  field.edit(note);
  field.write('Дописанная');
  await account.request('DELETE', `/notes/${note.id}`);
  // The failed edit comes back without its note id, so the next save creates a note.
  await field.save();
  expect(field.shown()).toBe('Дописанная');
  await field.save();
  expect(await stored()).toEqual(['Дописанная']);
});

test.each([
  ['the field is emptied', ['', 'Х', 'Хлеб']],
  ['it is typed over', ['Хлеб']],
])('a note whose reply was lost stays when %s for another one', async (_, typed) => {
  const { account, stored } = await signIn();
  const field = await openField();
  await account.fault({ path: '/notes', method: 'POST', lost: 'reply' });
  await account.fault({ path: '/notes', method: 'GET', skip: 1, status: 503, times: 3 });
  field.write('Молоко');
  await field.save();
  await account.clearFaults();
  // An empty text, or one whose first and last letters both differ, counts as another note: "Хлеб"
  // shares neither with "Молоко". The field then drops the earlier attempts, so the save doesn't
  // replace the note that the lost reply had created.
  for (const text of typed) field.write(text);
  await field.save();
  expect((await stored()).sort()).toEqual(['Молоко', 'Хлеб']);
});

test('an edit doesn’t overwrite what another device has written in the note meanwhile', async () => {
  const { account, stored, note } = await signIn('Старая');
  const field = await openField();
  field.edit(note);
  field.write('Старая, дописанная здесь');
  // The stored text is now neither the one that the edit began with nor the one it sends, so the
  // first save is refused and the second makes a separate note.
  await account.request('PATCH', `/notes/${note.id}`, { text: 'Старая, дописанная там' });
  await field.save();
  expect(field.shown()).toBe('Старая, дописанная здесь');
  await field.save();
  expect((await stored()).sort()).toEqual(['Старая, дописанная здесь', 'Старая, дописанная там']);
});
