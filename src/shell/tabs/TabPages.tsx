import { useIsRestoring } from '@tanstack/react-query';
import { type PropsWithChildren, useDeferredValue } from 'react';
import { StyleSheet } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { useActiveGroup } from '@/core/community/activeGroup';
import { HomeScreen } from '@/home/HomeScreen';
import { ROUTES } from '@/navigation/routes';
import { BackHandlerScope } from '@/ui/layout/BackHandlerScope';
import { ListSkeleton } from '@/ui/skeletons/ListSkeleton';
import type { Screens } from '../screens';
import { usePageVisibility } from './usePageVisibility';
import type { useTabStrip } from './useTabStrip';

type Props = {
  strip: ReturnType<typeof useTabStrip>;
  width: number;
  /** All but the first page, "Le"; undefined until they are loaded. */
  screens: Screens | undefined;
};

/** All tab pages side by side in a strip, which swipes and presses move. */
export function TabPages({ strip, width, screens }: Props) {
  const { gesture, offset, activeTab, logicalTab, visited, garageResets } = strip;
  // Otherwise the first page would be drawn once without the stored settings, and again with them.
  const isCacheRead = !useIsRestoring();
  const isFirstReady = useActiveGroup().isRestored && isCacheRead;
  const position = useAnimatedStyle(() => ({ transform: [{ translateX: offset.get() }] }));
  return (
    <GestureDetector gesture={gesture} touchAction="pan-y">
      <Animated.View style={[styles.strip, { width: width * ROUTES.length }, position]}>
        {ROUTES.map(({ key }, index) => (
          <TabPage
            key={key}
            index={index}
            width={width}
            offset={offset}
            isActive={key === activeTab}
            isLogical={key === logicalTab}
            isVisited={visited.has(index)}
          >
            {key === 'home'
              ? isFirstReady && <HomeScreen />
              : screens?.tabScreens[key]({ garageResets })}
          </TabPage>
        ))}
      </Animated.View>
    </GestureDetector>
  );
}

type TabPageProps = PropsWithChildren<{
  index: number;
  width: number;
  offset: SharedValue<number>;
  /** Shown and at rest. */
  isActive: boolean;
  /** The one that the user is at or on the way to. */
  isLogical: boolean;
  /** Its content is drawn from the first visit on. */
  isVisited: boolean;
}>;

function TabPage({ index, width, offset, isActive, isLogical, isVisited, children }: TabPageProps) {
  const visibility = usePageVisibility(index, width, offset);
  // The strip moves at once, however long the content takes to draw, or its module to load.
  const isDrawn = useDeferredValue(isVisited);
  const content = isDrawn ? children : undefined;
  return (
    <Animated.View
      style={[{ width, pointerEvents: isActive ? 'auto' : 'none' }, visibility]}
      aria-hidden={!isActive}
    >
      <BackHandlerScope active={isLogical}>
        {isVisited && (content ?? <ListSkeleton />)}
      </BackHandlerScope>
    </Animated.View>
  );
}

const styles = StyleSheet.create({ strip: { flex: 1, flexDirection: 'row' } });
