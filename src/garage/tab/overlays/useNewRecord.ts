import { useEffect, useEffectEvent, useRef } from 'react';
import { useActiveGroup } from '@/core/community/activeGroup';
import { toast } from '@/core/toast';
import type { GarageScopeSelection } from '@/garage/data/scope/useGarageScopeSelection';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { serviceNow } from '@/records/serviceClock';
import { defaultFutureLocal } from '@/ui/format/scheduleDates';
import { NO_PREVIEWS, useGarageTabStore } from '../garageTabState';
import { composerQuestions } from './leaveQuestions';

let openings = 0;
const nextKey = () => ++openings;

/** Opens the composer: empty, for a day of the calendar, or with a draft that another tab passes on. */
export function useNewRecord(selection: GarageScopeSelection) {
  const tab = useGarageTabStore();
  const { activeGroupId } = useActiveGroup();
  const { activeTabKey, pendingDraft, setPendingDraft, consumePendingDraft } = useTabNavigation();
  /** What "+" has begun while the choice of the garage was still loading. */
  const begun = useRef<CreativityDraft>(undefined);
  // A new post goes to the chosen community, so that must be known.
  const isReady = !selection.checking || selection.hasLoadFailed;

  /** A composer that already holds something is replaced only if the user agrees. */
  function openComposer(draft: CreativityDraft | undefined, prepare?: () => void) {
    composerQuestions.ask(() => {
      prepare?.();
      tab.setState({ ...NO_PREVIEWS, trash: false, composer: { key: nextKey(), draft } });
    });
  }

  const openPendingDraft = useEffectEvent(() => {
    const draft = consumePendingDraft();
    // The user has gone to another tab meanwhile.
    if (!draft || (draft === begun.current && activeTabKey !== 'garage')) return;
    const { groupId: _, ...content } = draft;
    const isBlank = Object.values(content).every((part) => !part);
    // "New post" without content returns to the draft that is already open.
    if (isBlank && tab.getState().composer) return;
    openComposer(isBlank ? undefined : draft, () => {
      draft.onAccepted?.();
      if (!selection.selectedId && activeGroupId)
        selection.selectGroup(`personal:${activeGroupId}`);
    });
  });
  useEffect(() => {
    if (pendingDraft && isReady) openPendingDraft();
  }, [pendingDraft, isReady]);

  return function startNewRecord(day?: string) {
    const scheduledAt = day && proposedTime(day);
    const blank = { text: '', scheduledAt, scheduleEnabled: scheduledAt !== undefined };
    if (isReady) return openComposer(scheduledAt ? blank : undefined);
    toast.info('Секунду…', undefined, 1000);
    if (pendingDraft) return;
    begun.current = blank;
    setPendingDraft(blank);
  };
}

/** The time proposed for a new post on a day of the calendar: noon, or a later hour once noon has passed. */
function proposedTime(day: string): string {
  const noon = `${day}T12:00:00`;
  if (new Date(noon) > new Date(serviceNow())) return noon;
  const { dateStr, timeStr } = defaultFutureLocal();
  return `${dateStr}T${timeStr}:00`;
}
