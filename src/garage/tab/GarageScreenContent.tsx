import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import type { GarageScopeSelection } from '@/garage/data/useGarageScopeSelection';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { ErrorBanner } from '@/ui/kit/ErrorBanner';
import { ListSkeleton } from '@/ui/kit/ListSkeleton';
import { useGarageActions } from './actions/useGarageActions';
import { GarageLayers } from './editors/GarageLayers';
import { GarageBody } from './GarageBody';
import { FOLDED_LIST, isGarageCovered, useGarageTab, useGarageTabStore } from './garageTabState';
import { useGarageContent } from './useGarageContent';

type Props = { resetKey: number; selection: GarageScopeSelection };

/** One garage: its posts, and above them the layers that open there, which outlive any failure of the list. */
export function GarageScreenContent({ resetKey, selection }: Props) {
  const tab = useGarageTabStore();
  const { activeTabKey, setSwipeEnabled } = useTabNavigation();
  const content = useGarageContent(selection, activeTabKey === 'garage');
  const { actions, sendingItemId } = useGarageActions();
  const isCovered = useGarageTab(isGarageCovered);
  const calendarView = useGarageTab((state) => state.calendarView);

  useEffect(() => {
    if (resetKey > 0) tab.setState(FOLDED_LIST);
  }, [resetKey, tab]);

  useEffect(() => {
    if (!calendarView) return;
    setSwipeEnabled(false);
    return () => setSwipeEnabled(true);
  }, [calendarView, setSwipeEnabled]);

  const { list, problem } = content;
  return (
    <View style={styles.fill}>
      <View style={styles.fill} aria-hidden={isCovered}>
        {list.isLoading ? (
          <ListSkeleton />
        ) : problem && !problem.isTransient ? (
          <ErrorBanner message={problem.text} onRetry={() => void list.refetch()} />
        ) : (
          <GarageBody
            content={content}
            selection={selection}
            actions={actions}
            sendingItemId={sendingItemId}
            resetKey={resetKey}
          />
        )}
      </View>
      <GarageLayers actions={actions} sendingItemId={sendingItemId} />
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
