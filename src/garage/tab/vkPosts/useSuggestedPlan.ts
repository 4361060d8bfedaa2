import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import type { PostTimer } from '@/post/options/postTimer';
import { newStory } from '@/post/story/storyDraft';
import { defaultFutureISO, localToUTCISO, toLocalTime } from '@/ui/format/scheduleDates';
import type { SuggestedForm, SuggestedPlan } from './useSuggestedForm';
import { useSuggestedStory } from './useSuggestedStory';

/** The state of the plan in an open editor. It is persisted together with the form. */
export function useSuggestedPlan(form: SuggestedForm, hasAuthor: boolean) {
  const { text, attachments } = useStore(form.store);
  const [persisted] = useState(form.extra.plan);
  const [isSigned, setIsSigned] = useState(persisted?.isSigned ?? hasAuthor);
  const [isTimerOn, setIsTimerOn] = useState(persisted?.isTimerOn ?? false);
  const [scheduledAt, setScheduledAt] = useState(persisted?.scheduledAt ?? defaultFutureISO);
  const story = useSuggestedStory(attachments, text, persisted?.story ?? newStory);
  const settings = story.story;
  useEffect(
    () => persistPlan(form, { isSigned, isTimerOn, scheduledAt, story: settings }),
    [form, isSigned, isTimerOn, scheduledAt, settings],
  );

  const timer = { timerEnabled: isTimerOn, ...toLocalTime(scheduledAt) };
  return {
    story,
    isSigned,
    toggleSigned: () => setIsSigned(!isSigned),
    timer,
    changeTimer(change: Partial<PostTimer>) {
      const { timerEnabled, dateStr, timeStr } = { ...timer, ...change };
      setIsTimerOn(timerEnabled);
      setScheduledAt(localToUTCISO(dateStr, timeStr));
      if (change.timerEnabled) story.onTimer();
    },
    /** When to publish; undefined for at once. */
    at: isTimerOn ? new Date(scheduledAt) : undefined,
  };
}

function persistPlan({ extra, flush }: SuggestedForm, plan: SuggestedPlan) {
  extra.plan = plan;
  void flush();
}
