import { useEffect, useEffectEvent } from 'react';
import { useActiveGroup } from '@/core/community/activeGroup';
import { toast } from '@/core/toast';
import { useGarageScope } from '@/garage/data/scope/GarageScopeContext';
import type { GarageScopeSelection } from '@/garage/data/scope/useGarageScopeSelection';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { createGarageDraft, proposedTime } from '../createGarageDraft';
import { NO_PREVIEWS, useGarageTabStore } from '../garageTabState';
import { composerQuestions } from './leaveQuestions';

let openings = 0;
const nextKey = () => ++openings;

/** Opens the composer: for a new record, for a day of the calendar, and with what another tab hands over. */
export function useNewRecord(selection: GarageScopeSelection) {
  const tab = useGarageTabStore();
  const scope = useGarageScope();
  const { activeGroupId } = useActiveGroup();
  const { pendingDraft, setPendingDraft, consumePendingDraft } = useTabNavigation();
  // One's own goes to the community that is chosen.
  const isReady = !selection.checking || selection.hasLoadFailed;

  /** A composer that already holds something is replaced only if the user agrees. */
  function openComposer(draft: CreativityDraft | undefined, prepare?: () => void) {
    composerQuestions.ask(() => {
      prepare?.();
      tab.setState({ ...NO_PREVIEWS, trash: false, composer: { key: nextKey(), draft } });
    });
  }

  const takeHandedDraft = useEffectEvent(() => {
    const draft = consumePendingDraft();
    if (!draft) return;
    const isBlank = Object.values(draft).every((part) => !part);
    // Who only wants to write goes on with what he has begun.
    if (isBlank && tab.getState().composer) return;
    openComposer(isBlank ? undefined : draft, () => {
      draft.onTaken?.();
      if (!selection.selectedId && activeGroupId)
        selection.selectGroup(`personal:${activeGroupId}`);
    });
  });
  useEffect(() => {
    if (pendingDraft && isReady) takeHandedDraft();
  }, [pendingDraft, isReady]);

  return function startNewRecord(day?: string) {
    const openFor = (text = '', scheduledAt?: string) =>
      openComposer(scheduledAt ? { text, scheduledAt, scheduleEnabled: true } : undefined);
    createGarageDraft(scope, day, openFor, () => {
      const scheduledAt = day && proposedTime(day);
      if (isReady) return openFor('', scheduledAt);
      toast.info('Секунду…', undefined, 1000);
      const blank = { text: '', scheduledAt, scheduleEnabled: scheduledAt !== undefined };
      setPendingDraft(pendingDraft ?? blank);
    });
  };
}
