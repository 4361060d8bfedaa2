import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { rescueLostEdits } from '@/composer/recovery/rescueLostEdits';
import { tellUsedSources } from '@/composer/save/tellUsedSources';
import { orphanedEditsFound } from '@/editor/session/unsavedEdits';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import type { GarageScopeSelection } from '@/garage/data/scope/useGarageScopeSelection';
import { scopeDraftStore } from '@/garage/data/scopeDraftStore';
import { onExpandGarageSection } from '@/navigation/buses';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { useGarageActions } from './actions/useGarageActions';
import { GarageBody } from './GarageBody';
import { GarageSkeleton } from './GarageSkeleton';
import {
  FOLDED_LIST,
  isGarageCovered,
  NO_SEARCH,
  useGarageTab,
  useGarageTabStore,
} from './garageTabState';
import { GarageLayers } from './overlays/GarageLayers';
import { useLeaveEditors } from './overlays/useLeaveEditors';
import { useGarageContent } from './useGarageContent';
import { useGarageView } from './useGarageView';

type Props = { resetKey: number; selection: GarageScopeSelection };

/** One garage: its posts, and above them the layers that open there, which outlive any failure of the list. */
export function GarageScreenContent({ resetKey, selection }: Props) {
  const tab = useGarageTabStore();
  const { activeTabKey, setSwipeEnabled } = useTabNavigation();
  const content = useGarageContent(selection, activeTabKey === 'garage');
  const actions = useGarageActions(content, selection);
  const isCovered = useGarageTab(isGarageCovered);
  useGarageView(selection.groupId);
  const calendarView = useGarageTab((state) => state.calendarView);

  const { closeEditors } = useLeaveEditors();
  const reset = useEffectEvent(() => {
    tab.setState(FOLDED_LIST);
    closeEditors();
  });
  useEffect(() => {
    if (resetKey > 0) reset();
  }, [resetKey]);

  useEffect(
    () =>
      onExpandGarageSection((section) =>
        tab.setState(({ collapsedSections }) => ({
          collapsedSections: new Set([...collapsedSections].filter((id) => id !== section)),
          ...(section === 'suggested' && AT_SUGGESTIONS),
        })),
      ),
    [tab],
  );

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
  useEffect(() => {
    if (!isLoaded) return;
    void rescueLostEdits(scopeDraftStore(api), api);
    void tellUsedSources(scopeDraftStore(api));
  }, [isLoaded, api]);
  useEffect(
    () => orphanedEditsFound.listen(() => void rescueLostEdits(scopeDraftStore(api), api)),
    [api],
  );

  return (
    <View style={styles.fill}>
      <View style={styles.fill} aria-hidden={isCovered}>
        {content.isLoading ? (
          <GarageSkeleton />
        ) : (
          <GarageBody
            content={content}
            selection={selection}
            actions={actions}
            resetKey={resetKey}
          />
        )}
      </View>
      <GarageLayers content={content} actions={actions} />
    </View>
  );
}

/** Who comes for the suggestions is not to find a day, a search or another post of before. */
const AT_SUGGESTIONS = {
  ...NO_SEARCH,
  calendarView: false,
  onlyAd: false,
  scrollTargetId: null,
};

const styles = StyleSheet.create({ fill: { flex: 1 } });
