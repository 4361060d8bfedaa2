import { useIsRestoring } from '@tanstack/react-query';
import { StyleSheet } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { useActiveGroup } from '@/core/community/activeGroup';
import { HomeScreen } from '@/home/HomeScreen';
import { ROUTES } from '@/navigation/routes';
import type { Screens } from '../screens';
import { TabPage } from './TabPage';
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

const styles = StyleSheet.create({ strip: { flex: 1, flexDirection: 'row' } });
