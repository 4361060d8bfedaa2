import { AxiosError } from 'axios';
import { createRecordForm, isChanged } from './createRecordForm';
import { mergeChanges } from './mergeChanges';
import { nameFields } from './nameFields';

type Settings = { sound: boolean; size: number; name: string };
const stored: Settings = { sound: true, size: 1, name: '' };

/** A form whose saves end when the test says so. */
function openForm() {
  const sent: { value: Settings; reply: (record: Partial<Settings>) => void; fail: () => void }[] =
    [];
  const [onSaved, onFailed] = [jest.fn(), jest.fn()];
  const form = createRecordForm(stored, () => ({
    merge: mergeChanges,
    confirmReplacing: async () => true,
    onSaved,
    onFailed,
    save: (value) =>
      new Promise((resolve, reject) => {
        sent.push({
          value,
          reply: (record) => resolve({ ...value, ...record }),
          fail: () => reject(new AxiosError('timeout', 'ECONNABORTED')),
        });
      }),
  }));
  const settled = () => new Promise(setImmediate);
  const state = () => ({
    ...form.store.getState().value,
    isChanged: isChanged(form.store.getState()),
  });
  return { form, sent, state, settled, onSaved, onFailed };
}

test('what is typed while a save runs stays; what the service made of the rest is taken over', async () => {
  const { form, sent, state, settled, onSaved } = openForm();
  form.change({ name: 'ключ', size: 2 });
  const saving = form.save();
  form.change({ size: 3 });
  // A refetch that began before the save must not bring the old record back.
  form.updateRecord(stored);
  sent[0]?.reply({ name: '***', sound: false });
  await saving;
  await settled();
  expect(state()).toEqual({ name: '***', size: 3, sound: false, isChanged: true });
  expect(onSaved).toHaveBeenCalledTimes(1);
});

test('a user who leaves during a save gives up only what he has changed since', async () => {
  const { form, sent, state, settled } = openForm();
  form.change({ name: 'сохранится' });
  void form.save();
  form.change({ size: 2 });
  void form.save({ fields: ['size'] });
  expect(form.hasUnsent()).toBe(false);
  form.change({ sound: false });
  expect(form.hasUnsent()).toBe(true);
  form.discard();
  sent[0]?.reply({});
  await settled();
  sent[1]?.reply({});
  await settled();
  expect(state()).toEqual({ name: 'сохранится', size: 2, sound: true, isChanged: false });
});

test('switches pressed while one is being saved follow in one save', async () => {
  const { form, sent, settled, onSaved } = openForm();
  for (const size of [2, 3, 4]) {
    form.change({ size });
    void form.save({ isQuiet: true });
  }
  sent[0]?.reply({});
  await settled();
  sent[1]?.reply({});
  await settled();
  expect(sent.map(({ value }) => value.size)).toEqual([2, 4]);
  expect(onSaved).not.toHaveBeenCalled();
});

test('a switch sends its own change: what else is edited waits, also for a switch pressed meanwhile', async () => {
  const { form, sent, state, settled } = openForm();
  form.change({ name: 'полклю', size: 2 });
  void form.save({ fields: ['size'], isQuiet: true });
  form.change({ sound: false });
  void form.save({ fields: ['sound'], isQuiet: true });
  sent[0]?.reply({});
  await settled();
  sent[1]?.reply({});
  await settled();
  expect(sent.map(({ value }) => value)).toEqual([
    { ...stored, size: 2 },
    { ...stored, size: 2, sound: false },
  ]);
  expect(state()).toMatchObject({ name: 'полклю', isChanged: true });
});

test('a switch turned back while its save gets lost is saved again, for it may have taken effect', async () => {
  const { form, sent, state, settled, onFailed } = openForm();
  form.change({ sound: false });
  void form.save({ isQuiet: true });
  form.change({ sound: true });
  sent[0]?.fail();
  await settled();
  expect(onFailed).toHaveBeenCalledTimes(1);
  expect(state().isChanged).toBe(true);
  // The copy on the phone doesn't know.
  form.updateRecord(stored, true);
  expect(state().isChanged).toBe(true);
  // The next fetch shows that the save took effect.
  form.updateRecord({ ...stored, sound: false });
  expect(state()).toMatchObject({ sound: true, isChanged: true });
});

test('edits kept from an earlier start come back over a newer record, under what was typed since', () => {
  const { form, state } = openForm();
  form.updateRecord({ ...stored, size: 5 });
  form.change({ name: 'новое' });
  form.restore({ value: { ...stored, name: 'старое', sound: false }, bases: [stored] });
  expect(state()).toMatchObject({ name: 'новое', sound: false, size: 5 });
  form.discard();
  expect(state()).toEqual({ ...stored, size: 5, isChanged: false });
});

/** A form whose record others have changed since: its size and its name. */
function openOutdated(answer = 'Заменить') {
  const asked = jest.fn(async (_names: readonly string[]) => answer === 'Заменить');
  let record = { ...stored, size: 5, name: 'чужое' };
  const form = createRecordForm(stored, () => ({
    merge: mergeChanges,
    nameChanges: nameFields({ name: 'имя', size: 'размер' }),
    confirmReplacing: asked,
    onSaved: () => {},
    onFailed: () => {},
    save: async (_value, onto) => {
      record = onto(record);
      return record;
    },
  }));
  form.change({ name: 'моё' });
  return { form, asked, read: () => record };
}

test.each([
  ['a fetch', true, 'Заменить'],
  ['only the save', false, 'Заменить'],
  ['only the save', false, 'Отмена'],
])(
  'what others have changed too, as %s finds out, is replaced after a question',
  async (_how, isFetched, answer) => {
    const { form, asked, read } = openOutdated(answer);
    if (isFetched) form.updateRecord(read());
    await form.save();
    expect(asked.mock.calls).toEqual([[['имя']]]);
    expect(read()).toEqual({ ...stored, size: 5, name: answer === 'Отмена' ? 'чужое' : 'моё' });
    expect(form.store.getState().value.name).toBe('моё');
    form.discard();
    expect(form.store.getState().value).toEqual(read());
  },
);

test('a switch saved before takes nothing from that question, and one pressed meanwhile is saved whatever the answer', async () => {
  const { form, asked, read } = openOutdated('Отмена');
  const press = (sound: boolean) => {
    form.change({ sound });
    return form.save({ fields: ['sound'], isQuiet: true });
  };
  await press(false);
  expect(asked).not.toHaveBeenCalled();
  const saving = form.save();
  await press(true);
  await saving;
  expect(asked.mock.calls).toEqual([[['имя']]]);
  expect(read()).toEqual({ sound: true, size: 5, name: 'чужое' });
});

test('who gives up his edits while a switch is saved has seen what others have saved', async () => {
  const { form, asked, read } = openOutdated();
  form.updateRecord(read());
  form.change({ sound: false });
  const saving = form.save({ fields: ['sound'], isQuiet: true });
  form.discard();
  await saving;
  form.change({ name: 'новое' });
  await form.save();
  expect(asked).not.toHaveBeenCalled();
  expect(read()).toEqual({ sound: false, size: 5, name: 'новое' });
});

test('who gives up what he has typed since he saved is still asked about what that save would replace', async () => {
  const { form, asked, read } = openOutdated();
  form.updateRecord(read());
  form.change({ sound: false });
  const saving = form.save({ fields: ['sound'], isQuiet: true });
  void form.save();
  form.change({ name: 'начатое' });
  form.discard();
  await saving;
  expect(asked.mock.calls).toEqual([[['имя']]]);
  expect(read().name).toBe('моё');
});
