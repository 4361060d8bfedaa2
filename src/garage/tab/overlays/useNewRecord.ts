import { useEffect, useEffectEvent } from 'react';
import { useActiveGroup } from '@/core/community/activeGroup';
import { toast } from '@/core/toast';
import { isTeamGarageId, PERSONAL_SCOPE, scopeKey } from '@/garage/data/scope/garageScope';
import { getPersonalGroupId, toPersonalId } from '@/garage/data/scope/garageScopeGroups';
import type { GarageScopeSelection } from '@/garage/data/scope/useGarageScopeSelection';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { serviceNow } from '@/records/serviceClock';
import { defaultFutureLocal } from '@/ui/format/scheduleDates';
import { isGarageCovered, NO_PREVIEWS, useGarageTabStore } from '../garageTabState';
import { composerQuestions, editorQuestions } from './leaveQuestions';

let openings = 0;
const nextKey = () => ++openings;

const OWN_GARAGE = scopeKey(PERSONAL_SCOPE);
const SHOWN_GARAGE = 'shown';

/** Opens the composer: empty, for a day of the calendar, or with a draft that another tab passes on. */
export function useNewRecord(selection: GarageScopeSelection) {
  const tab = useGarageTabStore();
  const { activeGroupId, setActiveGroupId } = useActiveGroup();
  const { activeTabKey, pendingDraft, setPendingDraft, consumePendingDraft } = useTabNavigation();
  // A new post goes to the chosen community, so that must be known.
  const isReady = !selection.checking || selection.hasLoadFailed;
  const ownId = activeGroupId && toPersonalId(activeGroupId);

  /** A composer that already holds something is replaced only if the user agrees. */
  function openComposer(draft: CreativityDraft | undefined, prepare?: () => void) {
    composerQuestions.ask(() => {
      prepare?.();
      const composer = { key: nextKey(), draft };
      tab.setState({ ...NO_PREVIEWS, trash: false, composer });
    });
  }

  /** Shows the garage that the draft is for, whose own tab state then takes it. */
  function openElsewhere(draft: CreativityDraft, garage: string) {
    const isOwn = garage === OWN_GARAGE;
    if (!isOwn && !selection.groups.some(({ id }) => id === garage)) {
      toast.info('Эта группа вам больше недоступна');
      return;
    }
    composerQuestions.ask(() =>
      editorQuestions.ask(() => {
        setPendingDraft(draft);
        selection.selectGroup(isOwn ? ownId : garage);
      }),
    );
  }

  /** Opens the composer for the garage on screen. With all communities shown, the post may be meant for a team's. */
  function begin(draft: CreativityDraft | undefined) {
    const { selectedId, lacksTeams, groups } = selection;
    const isClear = selectedId || !(lacksTeams || groups.some(({ personal }) => !personal));
    if (isClear) openComposer(draft);
    else tab.setState({ unassigned: { draft } });
  }

  const openPendingDraft = useEffectEvent(() => {
    const draft = consumePendingDraft();
    if (!draft) return;
    const here = scopeKey(selection.scope);
    // An editor who works only for teams has no other place for it.
    const { groupId: _, garage = selection.lacksOwn ? here : OWN_GARAGE, ...content } = draft;
    const isBlank = Object.values(content).every((part) => !part);
    if (garage === SHOWN_GARAGE) {
      // Unless the user has gone to another tab or page meanwhile.
      const isInSight = activeTabKey === 'garage' && !isGarageCovered(tab.getState());
      if (isInSight) begin(isBlank ? undefined : draft);
      return;
    }
    if (garage !== here) return openElsewhere(draft, garage);
    // "New post" without content returns to the draft that is already open.
    if (isBlank && tab.getState().composer) return;
    openComposer(isBlank ? undefined : draft, () => {
      draft.onAccepted?.();
      if (!selection.selectedId && ownId) selection.selectGroup(ownId);
    });
  });
  useEffect(() => {
    if (pendingDraft && isReady) openPendingDraft();
  }, [pendingDraft, isReady]);

  return {
    onCreate(day?: string) {
      const scheduledAt = day && proposedTime(day);
      const blank = { text: '', scheduledAt, scheduleEnabled: scheduledAt !== undefined };
      if (isReady) return begin(scheduledAt ? blank : undefined);
      toast.info('Секунду…', undefined, 1000);
      if (!pendingDraft) setPendingDraft({ ...blank, groupId: null, garage: SHOWN_GARAGE });
    },

    /** Goes on with the unassigned post: for this community, or for the active one. */
    onAssign(id?: string) {
      const { unassigned } = tab.getState();
      tab.setState({ unassigned: null });
      if (!unassigned) return;
      const { draft } = unassigned;
      if (id && isTeamGarageId(id)) {
        openElsewhere({ text: '', ...draft, groupId: null, garage: id }, id);
        return;
      }
      if (id && id !== ownId) setActiveGroupId(getPersonalGroupId(id));
      openComposer(draft);
    },
  };
}

/** The time proposed for a new post on a day of the calendar: noon, or a later hour once noon has passed. */
function proposedTime(day: string): string {
  const noon = `${day}T12:00:00`;
  if (new Date(noon) > new Date(serviceNow())) return noon;
  const { dateStr, timeStr } = defaultFutureLocal();
  return `${dateStr}T${timeStr}:00`;
}
