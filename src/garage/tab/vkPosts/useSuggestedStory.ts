/*
 * Keeps the settings of the story that goes with a suggested post and which preview is open.
 * Photos, target and summary are derived on each render from the settings, attachments and text
 * passed in. Changes are merged into the latest settings, so several in a row don't overwrite each
 * other.
 */
import { useState } from 'react';
import { toast } from '@/core/toast';
import type { StoryMode } from '@/post/story/StoryPreviewScreen';
import { fitStory, type PostStory, storyPhotos, summarizeStory } from '@/post/story/storyDraft';
import {
  flagsFromTarget,
  NO_PHOTO_NOTICE,
  resolveStoryTarget,
  type StoryTarget,
  TIMER_NOTICE,
  targetFromFlags,
} from '@/post/story/storyTarget';
import type { PostAttachment } from '@/records/posts/postFields';

/** The story that is published with a suggested post, or instead of it. */
export function useSuggestedStory(attachments: PostAttachment[], text: string, start: PostStory) {
  // `start` counts on the first render only; a later value is ignored.
  const [story, setStory] = useState(start);
  const [mode, setMode] = useState<StoryMode | null>(null);
  const photos = storyPhotos(attachments);
  const target = targetFromFlags(story);

  return {
    story,
    target,
    photos,
    mode,
    summary: summarizeStory(story, photos, text),
    change: (changes: Partial<PostStory>) => setStory((current) => ({ ...current, ...changes })),
    // The preview opens in the mode that fits the target: on its own, or beside the post.
    openSettings: () => setMode(target === 'story' ? 'standalone' : 'companion'),
    close: () => setMode(null),

    setTarget(chosen: StoryTarget, isTimerOn: boolean) {
      const hasPhoto = photos.length > 0;
      // `timerLocked` passes on that the timer is set, so that a target which doesn't go with it
      // can be replaced.
      const resolved = resolveStoryTarget(chosen, {
        hasPhoto,
        isAd: false,
        timerLocked: isTimerOn,
      });
      const { notice } = resolved;
      if (notice) {
        toast.info(notice === NO_PHOTO_NOTICE ? 'Для истории нужно фото в предложении' : notice);
      }
      setStory((current) => ({ ...current, ...flagsFromTarget(resolved.target) }));
    },

    /** VK publishes a scheduled post by itself, without a story: switches that off. */
    onTimer() {
      // Other targets stay unchanged and give no notice.
      if (target !== 'wall_story') return;
      toast.info(TIMER_NOTICE);
      setStory((current) => ({ ...current, ...flagsFromTarget('wall') }));
    },

    onAttachments(next: PostAttachment[]) {
      // Checked against the new attachments, not the ones from the last render.
      const { changes, notice } = fitStory(story, { attachments: next, isAd: false });
      if (notice) toast.info(notice);
      setStory((current) => ({ ...current, ...changes }));
    },
  };
}
