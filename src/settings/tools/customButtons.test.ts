import { act, renderHook, waitFor } from '@testing-library/react-native';
import { usePersistedForm } from '@/drafts/usePersistedForm';
import { findButton, toDraftId } from './customButtons';

test('of two equal buttons the opened one is found, also after another device has added one', () => {
  const create = () => ({ label: 'Эмодзи', prompt: 'Добавь эмодзи', enabled: true });
  const buttons = [create(), create()];
  expect(findButton(buttons, buttons[1])).toBe(1);
  expect(findButton([{ ...create(), label: 'Ещё' }, create()], buttons[1])).toBe(1);
});

test('what was typed into a button is restored there, not in one whose text lacks a plus', async () => {
  async function open(prompt: string) {
    const button = { label: 'Плюс', prompt };
    const { result, unmount } = await renderHook(() =>
      usePersistedForm('button', toDraftId(button), () => button),
    );
    await waitFor(() => expect(result.current).toBeDefined());
    const form = result.current as NonNullable<typeof result.current>;
    return { form, prompt: () => form.store.getState().prompt, leave: unmount };
  }
  const first = await open('Пиши на 5+');
  first.form.change({ prompt: 'Пиши на 5++' });
  await first.form.flush();
  await act(async () => first.leave());
  expect((await open('Пиши на 5')).prompt()).toBe('Пиши на 5');
  expect((await open('Пиши на 5+')).prompt()).toBe('Пиши на 5++');
});
