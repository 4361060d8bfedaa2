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

/** The plan of an open editor; the device keeps it as long as the form. */
export function useSuggestedPlan(form: SuggestedForm, hasAuthor: boolean) {
  const { text, attachments } = useStore(form.store);
  const [kept] = useState(form.extra.plan);
  const [isSigned, setIsSigned] = useState(kept?.isSigned ?? hasAuthor);
  const [isTimerOn, setIsTimerOn] = useState(kept?.isTimerOn ?? false);
  const [moment, setMoment] = useState(kept?.moment ?? suggestedMoment);
  const story = useSuggestedStory(attachments, text, kept?.story ?? newStory);
  const settings = story.story;
  useEffect(
    () => keepPlan(form, { isSigned, isTimerOn, moment, story: settings }),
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
    /** Nothing for at once. */
    at: isTimerOn ? new Date(`${moment.date}T${moment.time}`) : undefined,
  };
}

function keepPlan({ extra: more, flush }: SuggestedForm, plan: SuggestedPlan) {
  more.plan = plan;
  void flush();
}
