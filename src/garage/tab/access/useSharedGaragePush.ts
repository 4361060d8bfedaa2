/*
 * Carries a tapped notification from the check of access to the opened post. Each render turns the
 * stored intent, the active tab and the selection into one step with nextPushStep; an effect acts
 * on that step, and the handlers write the next phase back to the store, which leads to the next
 * step. A full run goes through new, checking, allowed, leaving, selected and opening, and ends
 * with the intent cleared. After an await the handlers compare the intent's id before they touch
 * the garage, because another notification may have come meanwhile.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent } from 'react';
import { useStore } from 'zustand';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import { GARAGE_KEY } from '@/garage/data/scope/garageScope';
import type { GarageScopeSelection } from '@/garage/data/scope/useGarageScopeSelection';
import {
  clearSharedGaragePushIntent,
  isSharedGaragePushCurrent,
  type SharedGaragePushIntent,
  sharedGaragePushIntent,
  updateSharedGaragePushIntent,
} from '@/garage/data/team/sharedGaragePushIntent';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import {
  isGarageCovered,
  NO_FILTERS,
  NO_PREVIEWS,
  useGarageTab,
  useGarageTabStore,
} from '../garageTabState';
import { composerQuestions, editorQuestions } from '../overlays/leaveQuestions';
import { nextPushStep, type PushStep, sharedGaragePushScopeKey } from './nextPushStep';

/** Opens the post of a team that a tapped notification is about, if the user still has access to it. */
export function useSharedGaragePush(selection: GarageScopeSelection) {
  const tab = useGarageTabStore();
  const api = useGarageApi();
  const client = useQueryClient();
  const { activeTabKey, leaveOverlays } = useTabNavigation();
  const intent = useStore(sharedGaragePushIntent);
  const isCovered = useGarageTab(isGarageCovered);
  const { checking, selectedId, groups } = selection;
  const step: PushStep = intent
    ? nextPushStep(intent, {
        isTabActive: activeTabKey === 'garage',
        checking,
        selectedId,
        isCovered,
        groupIds: groups.map(({ id }) => id),
      })
    : 'wait';

  async function checkAccess({ id, ...asked }: SharedGaragePushIntent) {
    // Leaves the phase 'new' before the await, so that the next render waits and doesn't start a
    // second check. The origin is what nextPushStep later compares with to see whether the user
    // has moved on.
    updateSharedGaragePushIntent(id, { phase: 'checking', origin: { selectedId, isCovered } });
    const teams = await selection.checkTeams();
    if (!isSharedGaragePushCurrent(id)) return;
    if (teams?.some((group) => group.id === sharedGaragePushScopeKey(asked))) {
      updateSharedGaragePushIntent(id, { phase: 'allowed' });
      return;
    }
    clearSharedGaragePushIntent(id);
    // An empty list is still an answer and means no access; only a missing one is told as a failed
    // check.
    if (teams) toast.info('Эта группа вам больше недоступна');
    else toast.error('Не получилось проверить доступ к группе. Попробуйте ещё раз');
  }

  /** Editors with unsaved work ask the user first. */
  function leaveEditors({ id, ...asked }: SharedGaragePushIntent) {
    updateSharedGaragePushIntent(id, { phase: 'leaving' });
    const select = () => {
      if (!isSharedGaragePushCurrent(id)) return;
      // The phase must change before the selection does: during 'leaving' a new selectedId counts
      // as the user's own move and drops the intent, while in 'selected' it gives 'load'.
      updateSharedGaragePushIntent(id, { phase: 'selected' });
      selection.selectGroup(sharedGaragePushScopeKey(asked));
    };
    leaveOverlays(
      () => composerQuestions.ask(() => editorQuestions.ask(select)),
      () => isSharedGaragePushCurrent(id),
    );
  }

  async function openPost({ id, target: { itemId } }: SharedGaragePushIntent) {
    // The user can go on working while the post loads.
    updateSharedGaragePushIntent(id, { phase: 'opening', origin: { selectedId, isCovered } });
    // One that has just been opened is being loaded already.
    const list = { queryKey: [...GARAGE_KEY, selectedId], exact: true };
    void client.invalidateQueries(list, { cancelRefetch: false });
    try {
      // Without an itemId, or when nothing is found for it, this is null and the garage shows its
      // list with no editor.
      const editingItem = itemId ? ((await api.get(itemId)) ?? null) : null;
      if (!isSharedGaragePushCurrent(id)) return;
      tab.setState({ ...NO_OVERLAYS, ...NO_FILTERS, editingItem });
    } catch (error) {
      if (isSharedGaragePushCurrent(id)) tellError(error);
    }
    clearSharedGaragePushIntent(id);
  }

  const follow = useEffectEvent(() => {
    if (!intent) return;
    if (step === 'check') void checkAccess(intent);
    if (step === 'leave') leaveEditors(intent);
    if (step === 'load') void openPost(intent);
    if (step === 'drop') clearSharedGaragePushIntent(intent.id);
  });
  const intentId = intent?.id;
  // Depends on the id as well as the step: a second notification can start at the same step as the
  // first and must still be followed.
  useEffect(() => {
    if (intentId !== undefined && step !== 'wait') follow();
  }, [intentId, step]);
}

/**
 * Leaves out editingItem, which openPost sets in the same update.
 */
const NO_OVERLAYS = {
  ...NO_PREVIEWS,
  calendarView: false,
  composer: null,
  editingVkPost: null,
  trash: false,
  management: false,
};
