/*
 * Follows drafts from one screen to the next. Each call of the helper mounts the hook as a screen
 * of its own, and the tests vary the order in which screens write, finish and leave, then open
 * another to see which text it finds.
 */
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { usePersistedForm } from './usePersistedForm';

async function open(id = 'new') {
  const { result, unmount } = await renderHook(() =>
    usePersistedForm('templates', id, () => ({ text: '' })),
  );
  await waitFor(() => expect(result.current).toBeDefined());
  // The form is taken once, so a test can still finish it after its screen has been left, as a
  // late save does.
  const form = result.current as NonNullable<typeof result.current>;
  const write = (text: string) => {
    form.change({ text });
    // Flushing lets a test wait for the attempt to store the text before its next step.
    return form.flush();
  };
  return { write, end: form.finish, text: () => form.store.getState().text, leave: unmount };
}

test('a new record begun on two screens is two, and both outlive the app', async () => {
  const first = await open();
  await first.write('Афиша');
  const second = await open();
  // The first screen is still open, so its draft is not handed to the second.
  expect(second.text()).toBe('');
  await second.write('Итоги');
  await first.end();
  for (const screen of [first, second]) await act(async () => screen.leave());
  const next = await open();
  expect(next.text()).toBe('Итоги');
});

test.each([
  ['is open', false],
  ['was left, too', true],
])('a save that ends late takes nothing from a later screen that %s', async (_what, isLeft) => {
  const first = await open();
  await first.write('Афиша');
  await act(async () => first.leave());
  const second = await open();
  await second.write('Афиша на субботу');
  const steps = [first.end, () => act(async () => second.leave())];
  // The first save ends either before or after the second screen is left; the newer text must
  // survive both orders.
  for (const step of isLeft ? steps.reverse() : steps) await step();
  expect((await open()).text()).toBe('Афиша на субботу');
});

test('a save that ends late deletes its draft, although a later screen has shown that', async () => {
  const first = await open();
  await first.write('Афиша');
  await act(async () => first.leave());
  const second = await open();
  // Unlike in the test above, the second screen only shows the draft and writes nothing, so the
  // late save may still delete it.
  expect(second.text()).toBe('Афиша');
  await act(async () => second.leave());
  await first.end();
  expect((await open()).text()).toBe('');
});

test('what a full phone has refused is stored when the screen is left', async () => {
  jest.spyOn(console, 'warn').mockImplementation();
  const full = jest.spyOn(testDevice.plain, 'set').mockImplementation(() => {
    throw new Error('database or disk is full');
  });
  const first = await open();
  await first.write('Афиша');
  // Storage works again before the screen is left, so leaving can store what the flush could not.
  full.mockRestore();
  await act(async () => first.leave());
  expect((await open()).text()).toBe('Афиша');
});

test('a draft that could not be deleted after its save is deleted when the screen is left', async () => {
  jest.spyOn(console, 'warn').mockImplementation();
  const first = await open();
  await first.write('Афиша');
  const locked = jest.spyOn(testDevice.plain, 'delete').mockImplementation(() => {
    throw new Error('database is locked');
  });
  // Finishing must not reject although the delete throws; leaving the screen then gets another
  // chance.
  await first.end();
  locked.mockRestore();
  await act(async () => first.leave());
  expect((await open()).text()).toBe('');
});

test('what was typed is found by an id of typed words, with a plus among them', async () => {
  const first = await open('Плюс\nНапиши 1+1');
  await first.write('Напиши 1+2');
  await act(async () => first.leave());
  // A plus is also what marks a second draft, as in "new+", so the id ending in "1+1" must not
  // pass for another draft of the one ending in "1".
  expect((await open('Плюс\nНапиши 1')).text()).toBe('');
  expect((await open('Плюс\nНапиши 1+1')).text()).toBe('Напиши 1+2');
});
