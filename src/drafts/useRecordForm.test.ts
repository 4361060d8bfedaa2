import { act, renderHook, waitFor } from '@testing-library/react-native';
import { getDraftKey } from '@/core/session/draftKeys';
import { onToast } from '@/core/toast';
import { useRecordForm } from '@/drafts/useRecordForm';
import { setDeviceItem } from '@/platform/store/deviceStore';
import { setSecureItem } from '@/platform/store/secureStore';
import type { DraftKind } from './draftKinds';

const record = { key: '', name: 'Афиша' };

async function open(kind: DraftKind, id?: string, save = async (value: typeof record) => value) {
  const { result, unmount } = await renderHook(() => {
    return useRecordForm(record, { save, draft: { kind, id } });
  });
  return { form: () => result.current, leave: () => act(async () => unmount()) };
}

test('a typed key lies encrypted on the phone until it is saved', async () => {
  const first = await open('telegram');
  await act(async () => first.form().change({ key: '123:abc' }));
  await first.leave();
  await waitFor(() => expect([...testDevice.secure.values()].join()).toContain('123:abc'));
  expect([...testDevice.plain.values()].join()).not.toContain('123:abc');
  const next = await open('telegram');
  await waitFor(() => expect(next.form().value.key).toBe('123:abc'));
  await act(() => next.form().save());
  await waitFor(() => expect([testDevice.plain.size, testDevice.secure.size]).toEqual([0, 0]));
});

test('a failure is told until the same is saved, as by a second press of a switch', async () => {
  let told: string[] = [];
  onToast(
    ({ message }) => told.push(message),
    (message) => {
      told = told.filter((each) => each !== message);
    },
  );
  let isOffline = true;
  const { form } = await open('guard', '1', async (value) => {
    if (isOffline) throw new Error('Связь пропала');
    return value;
  });
  await act(async () => form().change({ name: 'Ярмарка' }));
  await act(() => form().save({ isQuiet: true }));
  expect(told).toEqual(['Связь пропала']);
  isOffline = false;
  await act(() => form().save({ isQuiet: true }));
  expect(told).toEqual([]);
});

describe('edits of an earlier run', () => {
  const edits = { value: { ...record, name: 'Афиша недели' }, bases: [record] };
  const store = async (edits: unknown) => {
    const draft = { id: '', media: { uploads: [] }, edits };
    await setDeviceItem(getDraftKey('narodmon'), 'kept securely');
    await setSecureItem(getDraftKey('narodmon'), JSON.stringify({ number: 1, draft }));
  };

  test('come back, encrypted or not', async () => {
    await store(edits);
    const draft = { id: '17', media: { uploads: [] }, edits };
    await setDeviceItem(`${getDraftKey('parser')}/17`, JSON.stringify({ number: 1, draft }));
    for (const { form, leave } of [await open('narodmon'), await open('parser', '17')]) {
      await waitFor(() => expect(form().value.name).toBe('Афиша недели'));
      await act(() => form().save());
      await leave();
    }
    await waitFor(() => expect([testDevice.plain.size, testDevice.secure.size]).toEqual([0, 0]));
  });

  test('don’t keep the record from being opened when they are damaged', async () => {
    const warn = jest.spyOn(console, 'warn').mockImplementation();
    await store({ value: null });
    const { form } = await open('narodmon');
    await waitFor(() => expect(warn).toHaveBeenCalled());
    expect(form().value).toEqual(record);
  });
});
