/*
 * Holds how an open suggestion will be published: signature, timer and story. The state starts
 * from the plan kept with the form, or from defaults, and an effect writes each change back to the
 * form. Timer and story are tied together: switching the timer on can switch off a story that was
 * to follow the post, and choosing a target takes the timer into account. The text and attachments
 * stay in the form's store, and are only read here.
 */
import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { toast } from '@/core/toast';
import type { PostTimer } from '@/post/options/postTimer';
import type { StoryMode } from '@/post/story/StoryPreviewScreen';
import {
  fitStory,
  newStory,
  type PostStory,
  storyPhotos,
  summarizeStory,
} from '@/post/story/storyDraft';
import {
  flagsFromTarget,
  NO_PHOTO_NOTICE,
  resolveStoryTarget,
  type StoryTarget,
  TIMER_NOTICE,
  targetFromFlags,
} from '@/post/story/storyTarget';
import type { PostAttachment } from '@/records/posts/postFields';
import { defaultFutureISO, localToUTCISO, toLocalTime } from '@/ui/format/scheduleDates';
import type { SuggestedForm, SuggestedPlan } from './useSuggestedForm';

/** The state of the plan in an open editor. It is persisted together with the form. */
export function useSuggestedPlan(form: SuggestedForm, hasAuthor: boolean) {
  const { text, attachments } = useStore(form.store);
  // Kept from the first render, because `persistPlan` replaces `form.extra.plan` afterwards. The
  // states below take their starting values from it.
  const [persisted] = useState(form.extra.plan);
  // Without a kept plan, a post that has an author starts out signed.
  const [isSigned, setIsSigned] = useState(persisted?.isSigned ?? hasAuthor);
  const [isTimerOn, setIsTimerOn] = useState(persisted?.isTimerOn ?? false);
  const [scheduledAt, setScheduledAt] = useState(persisted?.scheduledAt ?? defaultFutureISO);
  const story = useSuggestedStory(attachments, text, persisted?.story ?? newStory);
  // The effect depends on this value and not on `story`, which is a new object on each render and
  // would make it save every time.
  const settings = story.story;
  // Runs after the first render too, so the plan is in the form even before the user changes
  // anything.
  useEffect(
    () => persistPlan(form, { isSigned, isTimerOn, scheduledAt, story: settings }),
    [form, isSigned, isTimerOn, scheduledAt, settings],
  );

  // The state keeps UTC; the pickers get local date and time parts.
  const timer = { timerEnabled: isTimerOn, ...toLocalTime(scheduledAt) };
  return {
    story,
    isSigned,
    toggleSigned: () => setIsSigned(!isSigned),
    timer,
    // Takes any part of the timer and fills in the rest from the current one: a change of
    // `timeStr` alone keeps the day and the switch. Switching the timer off keeps the chosen time
    // for when it is switched on again.
    changeTimer(change: Partial<PostTimer>) {
      const { timerEnabled, dateStr, timeStr } = { ...timer, ...change };
      setIsTimerOn(timerEnabled);
      setScheduledAt(localToUTCISO(dateStr, timeStr));
      // Only for switching on; a change of the date or time alone doesn't touch the story.
      if (change.timerEnabled) story.onTimer();
    },
    /** When to publish; undefined for at once. */
    at: isTimerOn ? new Date(scheduledAt) : undefined,
  };
}

/** The story that is published with a suggested post, or instead of it. */
function useSuggestedStory(attachments: PostAttachment[], text: string, start: PostStory) {
  const [story, setStory] = useState(start);
  const [mode, setMode] = useState<StoryMode | null>(null);
  const photos = storyPhotos(attachments);
  // Derived from the story's flags on each render, so target and flags can't drift apart.
  const target = targetFromFlags(story);

  return {
    story,
    target,
    photos,
    mode,
    summary: summarizeStory(story, photos, text),
    change: (changes: Partial<PostStory>) => setStory((current) => ({ ...current, ...changes })),
    openSettings: () => setMode(target === 'story' ? 'standalone' : 'companion'),
    close: () => setMode(null),

    // The target that gets set is the resolved one, which may differ from the chosen one when
    // there is no photo or the timer is on. The notice tells the user why.
    setTarget(chosen: StoryTarget, isTimerOn: boolean) {
      const hasPhoto = photos.length > 0;
      const resolved = resolveStoryTarget(chosen, {
        hasPhoto,
        isAd: false,
        timerLocked: isTimerOn,
      });
      const { notice } = resolved;
      if (notice) {
        // The general notice about a missing photo is replaced with one that speaks of the
        // suggestion.
        toast.info(notice === NO_PHOTO_NOTICE ? 'Для истории нужно фото в предложении' : notice);
      }
      setStory((current) => ({ ...current, ...flagsFromTarget(resolved.target) }));
    },

    /** VK publishes a scheduled post by itself, without a story: switches that off. */
    onTimer() {
      // A story on its own is left as it is: it goes out through the garage, which can schedule
      // it.
      if (target !== 'wall_story') return;
      toast.info(TIMER_NOTICE);
      setStory((current) => ({ ...current, ...flagsFromTarget('wall') }));
    },

    // The new list is an argument because `attachments` here is still that of the last render.
    // `fitStory` returns just the changes, which are merged into the current story.
    onAttachments(next: PostAttachment[]) {
      const { changes, notice } = fitStory(story, { attachments: next, isAd: false });
      if (notice) toast.info(notice);
      setStory((current) => ({ ...current, ...changes }));
    },
  };
}

/**
 * The plan is assigned before `flush`, so that the write includes it. Nobody waits for the write.
 */
function persistPlan({ extra, flush }: SuggestedForm, plan: SuggestedPlan) {
  extra.plan = plan;
  void flush();
}
