/*
 * Decides whether the story screen may open and in which mode, and turns the chosen story target
 * into flags on the draft. The mode is the only state held here; handlers read the draft from the
 * store when they are called.
 */
import { type RefObject, useState } from 'react';
import { toast } from '@/core/toast';
import type { MediaEditorHandle } from '@/post/media/MediaEditor';
import type { StoryMode } from '@/post/story/StoryPreviewScreen';
import { storyPhotos } from '@/post/story/storyDraft';
import {
  AD_NOTICE,
  flagsFromTarget,
  NO_PHOTO_NOTICE,
  resolveStoryTarget,
  type StoryTarget,
} from '@/post/story/storyTarget';
import type { BottomSheetHandle } from '@/ui/sheets/AppBottomSheet';
import type { Composer } from '../draft/createComposer';
import { useComposerEnv } from './useComposerEnv';
import { useTarget } from './useTarget';

export type EditorStory = ReturnType<typeof useEditorStory>;

/** The story of the draft: whether there is one, and its settings screen. */
export function useEditorStory(
  composer: Composer,
  media: RefObject<MediaEditorHandle | null>,
  groupPicker: RefObject<BottomSheetHandle | null>,
) {
  const [mode, setMode] = useState<StoryMode | null>(null);
  const { target: community, canChoose } = useTarget(composer);
  const { canPublish } = useComposerEnv();
  // Reads without subscribing, so handlers get the latest draft even if it has changed since the
  // last render.
  const read = () => composer.store.getState().draft;

  const tellNoPhoto = () =>
    toast.info(NO_PHOTO_NOTICE, {
      label: 'Добавить фото',
      onPress: () => media.current?.pickPhoto(),
    });

  function tellNoGroup() {
    const change = { label: 'Сменить', onPress: () => groupPicker.current?.present() };
    toast.info('Выберите сообщество', canChoose ? change : undefined);
  }

  // Only the first failed check is reported. The ad check comes first, so nobody is asked to add a
  // photo to a post that would be refused anyway.
  function open(next: StoryMode) {
    const { attachments, editorOptions } = read();
    if (editorOptions.is_ad) toast.info(AD_NOTICE);
    else if (storyPhotos(attachments).length === 0) tellNoPhoto();
    else if (!community) tellNoGroup();
    else setMode(next);
  }

  // If the right to publish goes away while that screen is open, the mode reads as null at once;
  // the other modes don't depend on this right.
  return {
    mode: canPublish || mode !== 'publish' ? mode : null,
    close: () => setMode(null),
    openPublishing: () => open('publish'),
    openSettings: () => open(read().editorOptions.story.story_only ? 'standalone' : 'companion'),

    setTarget(chosen: StoryTarget) {
      const { attachments, editorOptions } = read();
      const hasPhoto = storyPhotos(attachments).length > 0;
      const { target, notice } = resolveStoryTarget(chosen, {
        hasPhoto,
        isAd: editorOptions.is_ad,
      });
      if (notice === NO_PHOTO_NOTICE) tellNoPhoto();
      else if (notice) toast.info(notice);
      // Stores the resolved target, which can differ from the chosen one, and does so even when a
      // notice was shown.
      composer.changeStory(flagsFromTarget(target));
    },
  };
}
