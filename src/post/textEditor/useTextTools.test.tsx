import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import { type PropsWithChildren, useState } from 'react';
import { getSessionCache } from '@/core/cache/sessionCache';
import { ActiveGroupProvider } from '@/core/community/activeGroup';
import { SETTINGS_KEY } from '@/core/settings/storedSettings';
import { onToast } from '@/core/toast';
import type { PostAttachment } from '@/records/posts/postFields';
import { useGarageDraftText } from './useGarageDraftText';
import { useTextTools } from './useTextTools';

function Providers({ children }: PropsWithChildren) {
  return (
    <QueryClientProvider client={getSessionCache().queryClient}>
      <ActiveGroupProvider>{children}</ActiveGroupProvider>
    </QueryClientProvider>
  );
}

async function openEditor(start: string, groupId: string | null = null) {
  const { result, unmount } = await renderHook(
    () => {
      const text = useGarageDraftText(start);
      const [attachments, onChange] = useState<PostAttachment[]>([]);
      const [community, moveTo] = useState(groupId);
      const media = { attachments, onChange };
      return { text, media, moveTo, tools: useTextTools(text, community, media) };
    },
    { wrapper: Providers },
  );
  return { editor: result, close: unmount };
}

test('the way back leads to the text before the first tool', async () => {
  const { editor } = await openEditor('ОН  СКАЗАЛ');
  await act(async () => editor.current.tools.press('clean'));
  await act(async () => editor.current.tools.press('shout'));
  expect(editor.current.text.read()).toBe('Он сказал');
  await act(async () => editor.current.tools.revert());
  expect(editor.current.text.read()).toBe('ОН  СКАЗАЛ');
  expect(editor.current.tools.canRevert).toBe(false);
});

test('words typed after a tool survive the way back', async () => {
  const { editor } = await openEditor('ОН  СКАЗАЛ');
  const revert = () => act(async () => editor.current.tools.revert());
  await act(async () => editor.current.tools.press('clean'));
  await act(async () => editor.current.text.edit((latest) => `${latest}, и ещё много слов`));
  await revert();
  expect(editor.current.text.read()).toBe('ОН  СКАЗАЛ');
  await revert();
  expect(editor.current.text.read()).toBe('ОН СКАЗАЛ, и ещё много слов');
  // Two quick presses don't lose the first text either.
  await revert();
  expect(editor.current.text.read()).toBe('ОН  СКАЗАЛ');
});

test('words typed between two tools survive the way back', async () => {
  const { editor } = await openEditor('ОН  СКАЗАЛ');
  await act(async () => editor.current.tools.press('clean'));
  await act(async () => editor.current.text.edit((latest) => `${latest}  ЕЩЁ`));
  await act(async () => editor.current.tools.press('clean'));
  await act(async () => editor.current.tools.revert());
  expect(editor.current.text.read()).toBe('ОН  СКАЗАЛ');
  await act(async () => editor.current.tools.revert());
  expect(editor.current.text.read()).toBe('ОН СКАЗАЛ  ЕЩЁ');
});

test('a tool pressed after the way back can be undone too', async () => {
  const { editor } = await openEditor('ОН  СКАЗАЛ');
  const revert = () => act(async () => editor.current.tools.revert());
  await act(async () => editor.current.tools.press('clean'));
  await act(async () => editor.current.text.edit((latest) => `${latest} ЕЩЁ`));
  await revert();
  await act(async () => editor.current.tools.press('clean'));
  await revert();
  expect(editor.current.text.read()).toBe('ОН  СКАЗАЛ');
  await revert();
  expect(editor.current.text.read()).toBe('ОН СКАЗАЛ ЕЩЁ');
});

test('a photo whose upload ends after a template was applied survives the way back', async () => {
  const { editor } = await openEditor('Афиша');
  const revert = () => act(async () => editor.current.tools.revert());
  const [ofTemplate, own] = ['/tea.jpg', '/cat.jpg'].map((url) => ({
    type: 'photo' as const,
    url,
  }));
  const attachments = [ofTemplate] as PostAttachment[];
  await act(async () => editor.current.tools.applyTemplate({ text: 'Доброе утро', attachments }));
  await act(async () => editor.current.media.onChange([...attachments, own as PostAttachment]));
  await revert();
  expect(editor.current.media.attachments).toEqual([own]);
  await revert();
  expect(editor.current.media.attachments).toEqual([ofTemplate, own]);
});

test('a poll that a template has replaced does not follow the post to another community', async () => {
  const { editor } = await openEditor('Афиша', '1');
  const [photo, poll] = [
    { type: 'photo', url: '/cat.jpg' },
    { type: 'poll', vk_ref: 'poll-1_5' },
  ] as PostAttachment[] as [PostAttachment, PostAttachment];
  const attachments = [{ type: 'photo', url: '/tea.jpg' }] as PostAttachment[];
  await act(async () => editor.current.media.onChange([photo, poll]));
  await act(async () => editor.current.tools.applyTemplate({ text: 'Доброе утро', attachments }));
  await act(async () => editor.current.moveTo('2'));
  await act(async () => editor.current.tools.revert());
  expect(editor.current.text.read()).toBe('Афиша');
  expect(editor.current.media.attachments).toEqual([photo]);
});

test('the way back leaves a post with one poll', async () => {
  const { editor } = await openEditor('Афиша', '1');
  const revert = () => act(async () => editor.current.tools.revert());
  const [first, second, photo] = [
    { type: 'poll', vk_ref: 'poll-1_5' },
    { type: 'poll', vk_ref: 'poll-1_6' },
    { type: 'photo', url: '/tea.jpg' },
  ] as PostAttachment[] as [PostAttachment, PostAttachment, PostAttachment];
  await act(async () => editor.current.media.onChange([first]));
  await act(async () => editor.current.tools.applyTemplate({ text: 'Чай', attachments: [photo] }));
  await act(async () => editor.current.media.onChange([photo, second]));
  await revert();
  expect(editor.current.media.attachments).toEqual([first]);
  await revert();
  expect(editor.current.media.attachments).toEqual([photo, second]);
});

test('of two tools pressed at once the second never undoes the first', async () => {
  const { editor } = await openEditor('ОН  СКАЗАЛ');
  await act(async () => {
    editor.current.tools.press('clean');
    editor.current.tools.press('shout');
  });
  expect(editor.current.text.read()).toBe('ОН СКАЗАЛ');
});

test('a tool that ends after the editor has closed changes nothing', async () => {
  const { editor, close } = await openEditor('ОН  СКАЗАЛ');
  const { text, tools } = editor.current;
  await close();
  await act(async () => tools.press('clean'));
  expect(text.read()).toBe('ОН  СКАЗАЛ');
});

test.each(['2', '-2'])(
  'hashtags are those of the community %s that the post is for',
  async (id) => {
    const settings = {
      active_group_id: '1',
      groups: [
        { group_id: '1', hashtags: '#активное' },
        { group_id: '2', hashtags: '#своё' },
      ],
    };
    getSessionCache().queryClient.setQueryData(SETTINGS_KEY, settings);
    const { editor } = await openEditor('Ярмарка', id);
    await act(async () => editor.current.tools.press('hashtags'));
    expect(editor.current.text.read()).toMatch(/#своё$/);
  },
);

test('a post without a community is not told that its owner knows the hashtags', async () => {
  jest.spyOn(console, 'warn').mockImplementation();
  const told: string[] = [];
  onToast(({ message }) => told.push(message));
  const { editor } = await openEditor('Ярмарка');
  await act(async () => editor.current.tools.press('hashtags'));
  expect(told.at(-1)).toMatch(/^У сообщества нет хештегов/);
});

test('a text that is too long for the AI is not sent', async () => {
  const { editor } = await openEditor('а'.repeat(10_002));
  await act(async () => editor.current.tools.press('proofread'));
  expect(editor.current.tools.aiError).toMatch(/уберите 2 знака$/);
});
