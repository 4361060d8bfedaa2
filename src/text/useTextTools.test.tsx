import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import { type PropsWithChildren, useState } from 'react';
import { ActiveGroupProvider } from '@/core/activeGroup';
import { getSessionCache } from '@/core/sessionCache';
import { useTextTools } from './useTextTools';

function Providers({ children }: PropsWithChildren) {
  return (
    <QueryClientProvider client={getSessionCache().queryClient}>
      <ActiveGroupProvider>{children}</ActiveGroupProvider>
    </QueryClientProvider>
  );
}

async function openEditor(start: string) {
  const requestAi = jest.fn();
  const { result } = await renderHook(
    () => {
      const [text, changeText] = useState(start);
      return { text, ...useTextTools({ text, changeText, isAiRunning: false, requestAi }) };
    },
    { wrapper: Providers },
  );
  return { editor: result, requestAi };
}

test('the way back leads to the text before the first tool', async () => {
  const { editor } = await openEditor('ОН  СКАЗАЛ');
  await act(async () => editor.current.press('clean'));
  await act(async () => editor.current.press('shout'));
  expect(editor.current.text).toBe('Он сказал');
  await act(async () => editor.current.revert());
  expect(editor.current).toMatchObject({ text: 'ОН  СКАЗАЛ', canRevert: false });
});

test('of two tools pressed at once the second never undoes the first', async () => {
  const { editor } = await openEditor('ОН  СКАЗАЛ');
  await act(async () => {
    editor.current.press('clean');
    editor.current.press('shout');
  });
  expect(editor.current.text).toBe('ОН СКАЗАЛ');
});

test('an empty text goes to the AI only with a prompt of its own', async () => {
  const { editor, requestAi } = await openEditor(' ');
  await act(async () => editor.current.press('short'));
  await act(async () => editor.current.press('custom', 'Придумай анекдот'));
  expect(requestAi.mock.calls).toEqual([
    [{ text: ' ', action: 'custom', customPrompt: 'Придумай анекдот' }],
  ]);
});
