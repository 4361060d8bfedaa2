import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { newStory } from '@/post/story/storyDraft';
import { defaultFutureISO, localToUTCISO, toDatePart, toTimePart } from '@/ui/format/scheduleDates';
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

  const moment = { date: toDatePart(scheduledAt), time: toTimePart(scheduledAt) };
  return {
    story,
    isSigned,
    toggleSigned: () => setIsSigned(!isSigned),
    isTimerOn,
    toggleTimer() {
      setIsTimerOn(!isTimerOn);
      if (isTimerOn) return;
      setScheduledAt(defaultFutureISO());
      story.onTimer();
    },
    moment,
    changeMoment(change: Partial<typeof moment>) {
      const { date, time } = { ...moment, ...change };
      setScheduledAt(localToUTCISO(date, time));
    },
    /** When to publish; undefined for at once. */
    at: isTimerOn ? new Date(scheduledAt) : undefined,
  };
}

function persistPlan({ extra, flush }: SuggestedForm, plan: SuggestedPlan) {
  extra.plan = plan;
  void flush();
}
