import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { newStory } from '@/post/story/storyDraft';
import { defaultFutureLocal } from '@/ui/format/scheduleDates';
import type { SuggestedForm, SuggestedPlan } from './useSuggestedForm';
import { useSuggestedStory } from './useSuggestedStory';

type Moment = SuggestedPlan['moment'];

const suggestedMoment = (): Moment => {
  const { dateStr, timeStr } = defaultFutureLocal();
  return { date: dateStr, time: timeStr };
};

/** The state of the plan in an open editor. It is persisted together with the form. */
export function useSuggestedPlan(form: SuggestedForm, hasAuthor: boolean) {
  const { text, attachments } = useStore(form.store);
  const [persisted] = useState(form.extra.plan);
  const [isSigned, setIsSigned] = useState(persisted?.isSigned ?? hasAuthor);
  const [isTimerOn, setIsTimerOn] = useState(persisted?.isTimerOn ?? false);
  const [moment, setMoment] = useState(persisted?.moment ?? suggestedMoment);
  const story = useSuggestedStory(attachments, text, persisted?.story ?? newStory);
  const settings = story.story;
  useEffect(
    () => persistPlan(form, { isSigned, isTimerOn, moment, story: settings }),
    [form, isSigned, isTimerOn, moment, settings],
  );

  return {
    story,
    isSigned,
    toggleSigned: () => setIsSigned(!isSigned),
    isTimerOn,
    toggleTimer() {
      setIsTimerOn(!isTimerOn);
      if (isTimerOn) return;
      setMoment(suggestedMoment());
      story.onTimer();
    },
    moment,
    changeMoment: (change: Partial<Moment>) => setMoment({ ...moment, ...change }),
    /** When to publish; undefined for at once. */
    at: isTimerOn ? new Date(`${moment.date}T${moment.time}`) : undefined,
  };
}

function persistPlan({ extra, flush }: SuggestedForm, plan: SuggestedPlan) {
  extra.plan = plan;
  void flush();
}
