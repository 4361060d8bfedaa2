import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { recoverOrphanedEdits } from '@/composer/recovery/recoverOrphanedEdits';
import { recoverQueuedEdits } from '@/composer/recovery/recoverQueuedEdits';
import { reportUsedLinks } from '@/composer/save/usedLinks';
import { useActiveGroup } from '@/core/community/activeGroup';
import { orphanedEditsFound } from '@/editor/session/unsavedEdits';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import { scopeKey } from '@/garage/data/scope/garageScope';
import { toPersonalId } from '@/garage/data/scope/garageScopeGroups';
import type { GarageScopeSelection } from '@/garage/data/scope/useGarageScopeSelection';
import { scopeDraftStore } from '@/garage/data/scopeDraftStore';
import {
  forgetOwnGarage,
  onExpandGarageSection,
  onShowOwnGarage,
  onShowPushedPost,
  onShowSuggestions,
} from '@/navigation/navigationEvents';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { useShowGarage } from '@/navigation/useShowGarage';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';
import { RoomToWrite } from '@/ui/layout/RoomToWrite';
import { useBackPress } from '@/ui/layout/useBackPress';
import { useEventOnReturn } from '@/ui/layout/useEventOnReturn';
import { useSharedGaragePush } from './access/useSharedGaragePush';
import { useUnavailablePost } from './access/useUnavailablePost';
import { useGarageActions } from './actions/useGarageActions';
import { GarageBody } from './GarageBody';
import { GarageSkeleton } from './GarageSkeleton';
import {
  COLLAPSED_LIST,
  isGarageCovered,
  NO_FILTERS,
  NO_SEARCH,
  NO_SELECTION,
  useGarageTab,
  useGarageTabStore,
  withSectionExpanded,
} from './garageTabState';
import { GarageLayers } from './overlays/GarageLayers';
import { useLeaveEditors } from './overlays/useLeaveEditors';
import { useGarageContent } from './useGarageContent';

const SHOW_SUGGESTIONS = { ...NO_FILTERS, calendarView: false, scrollTargetId: null };

type Props = {
  resetKey: number;
  selection: GarageScopeSelection;
  /** Told whether an editor, another overlay or a question is open in the user's own garage, or posts are selected there. */
  onUse: (isInUse: boolean) => void;
};

/** One garage: its posts, and the overlays that open above them, which stay open when the list fails to load. */
export function GarageScreenContent({ resetKey, selection, onUse }: Props) {
  const tab = useGarageTabStore();
  const { activeTabKey, targetTabKey, setSwipeEnabled, setPendingDraft, leaveOverlays } =
    useTabNavigation();
  const showGarage = useShowGarage();
  const content = useGarageContent(selection, targetTabKey === 'garage');
  const actions = useGarageActions(content, selection);
  // Otherwise the posts of all communities would flash before those of the chosen one.
  const isChoosing = selection.checking && !selection.hasLoadFailed;
  const isCovered = useGarageTab(isGarageCovered);
  const isAtWork = useGarageTab(
    ({ selectedIds, isAsking, unassigned }) =>
      selectedIds.size > 0 || isAsking || unassigned !== null,
  );
  // A team's garage has a community of its own, and must not bring the user's own garage back.
  const isInUse = (isCovered || isAtWork) && selection.scope.kind === 'personal';
  useEffect(() => {
    onUse(isInUse);
    return () => onUse(false);
  }, [isInUse, onUse]);
  useSharedGaragePush(selection);
  useUnavailablePost();
  useOwnGarageOnEvent(selection, isCovered);
  useSavedPostOnEvent();
  useExitSelectionAndSearch(selection.groupId);
  const calendarView = useGarageTab((state) => state.calendarView);

  const { closeEditors } = useLeaveEditors();
  const reset = useEffectEvent(() => {
    tab.setState(COLLAPSED_LIST);
    closeEditors();
  });
  useEffect(() => {
    if (resetKey > 0) reset();
  }, [resetKey]);

  const { canManageVkQueues } = content.env;
  useEffect(() => {
    if (!canManageVkQueues) return;
    return onShowSuggestions(() =>
      tab.setState((now) => ({ ...withSectionExpanded(now, 'suggested'), ...SHOW_SUGGESTIONS })),
    );
  }, [tab, canManageVkQueues]);

  // In the calendar a swipe turns the month.
  const takesSwipes = calendarView && activeTabKey === 'garage';
  useEffect(() => {
    if (!takesSwipes) return;
    setSwipeEnabled(false);
    return () => setSwipeEnabled(true);
  }, [takesSwipes, setSwipeEnabled]);

  const { list } = content;
  const api = useGarageApi();
  const isLoaded = list.data !== undefined;
  const openLastDraft = useEffectEvent(() =>
    leaveOverlays(() => {
      setPendingDraft({ text: '', garage: scopeKey(selection.scope) });
      showGarage();
    }),
  );
  useEffect(() => {
    const recover = () =>
      void recoverOrphanedEdits(scopeDraftStore(api), api, () => openLastDraft());
    if (isLoaded) {
      recover();
      void reportUsedLinks(scopeDraftStore(api));
      if (canManageVkQueues) recoverQueuedEdits(api, () => openLastDraft()).catch(() => {});
    }
    return orphanedEditsFound.listen(recover);
  }, [isLoaded, api, canManageVkQueues]);

  return (
    <View style={styles.fill}>
      <View style={styles.fill} aria-hidden={isCovered} collapsable={false}>
        {content.isLoading || isChoosing ? (
          <GarageSkeleton />
        ) : (
          <RoomToWrite>
            <GarageBody
              content={content}
              selection={selection}
              actions={actions}
              resetKey={resetKey}
            />
          </RoomToWrite>
        )}
      </View>
      <GarageLayers content={content} selection={selection} actions={actions} />
    </View>
  );
}

/** Shows what has come into the user's own garage. An open editor stays, for another garage would close it. */
function useOwnGarageOnEvent(selection: GarageScopeSelection, isCovered: boolean) {
  const { checking, groupId, scope, lacksOwn, selectGroup } = selection;
  const { activeGroupId } = useActiveGroup();
  const tab = useGarageTabStore();
  const isInFront = useIsInFront();
  const isFree = !checking && !isCovered;
  const show = (wanted: 'active' | 'all') => {
    if (lacksOwn) return;
    tab.setState(NO_FILTERS);
    const isHidden = scope.kind === 'shared' || (wanted === 'all' && groupId !== null);
    if (!isHidden) return;
    selectGroup(wanted === 'active' && activeGroupId ? toPersonalId(activeGroupId) : null);
  };
  useEventOnReturn(onShowOwnGarage, show, { isInFront, isFree });

  const showPushed = useEffectEvent(() => {
    if (lacksOwn) return;
    tab.setState({ ...NO_FILTERS, calendarView: false });
    if (scope.kind === 'shared' || groupId !== null) selectGroup(null);
  });
  useEffect(() => (isFree ? onShowPushedPost(() => showPushed()) : undefined), [isFree]);
}

/** Expands the section of a post that was just saved. A composer that is still open leads there. */
function useSavedPostOnEvent() {
  const tab = useGarageTabStore();
  const isComposing = useGarageTab(({ composer }) => composer !== null);
  const isInFront = useIsInFront() && !isComposing;
  const show = (section: string) => {
    tab.setState((now) => ({ ...withSectionExpanded(now, section), ...NO_FILTERS }));
    // It is shown already: a later search must not end for it.
    if (isComposing) forgetOwnGarage();
  };
  useEventOnReturn(onExpandGarageSection, show, { isInFront, isFree: true });
}

/**
 * Clears the selection when the view changes, so that nothing hidden stays selected. The back button first
 * ends the selection, then the search; only then it leaves the tab.
 */
function useExitSelectionAndSearch(groupId: string | null) {
  const tab = useGarageTabStore();
  const view = useGarageTab(({ calendarView, onlyAd, searchQuery }) =>
    [groupId, calendarView, onlyAd, searchQuery.trim()].join('\n'),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: `view` only triggers the cleanup.
  useEffect(() => () => tab.setState(NO_SELECTION), [tab, view]);

  const step = useGarageTab(({ selectedIds, searchOpen }) => {
    if (selectedIds.size > 0) return NO_SELECTION;
    return searchOpen ? NO_SEARCH : undefined;
  });
  useBackPress(step && (() => tab.setState(step)));
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
