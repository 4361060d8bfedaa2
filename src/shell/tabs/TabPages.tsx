import { StyleSheet } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { ROUTES, type TabKey } from '@/navigation/routes';
import { TabPage } from './TabPage';
import { tabScreens } from './tabScreens';
import type { useTabStrip } from './useTabStrip';

type Props = {
  strip: ReturnType<typeof useTabStrip>;
  width: number;
  mounted: TabKey | 'all' | null;
};

/** The pages side by side, moved under the window. */
export function TabPages({ strip, width, mounted }: Props) {
  const { gesture, offset, activeTab, logicalTab, garageResets } = strip;
  const place = useAnimatedStyle(() => ({ transform: [{ translateX: offset.get() }] }));
  return (
    <GestureDetector gesture={gesture} touchAction="pan-y">
      <Animated.View style={[styles.strip, { width: width * ROUTES.length }, place]}>
        {ROUTES.map(({ key }, index) => (
          <TabPage
            key={key}
            index={index}
            width={width}
            offset={offset}
            isActive={key === activeTab}
            isLogical={key === logicalTab}
          >
            {(mounted === 'all' || mounted === key) && tabScreens[key]({ garageResets })}
          </TabPage>
        ))}
      </Animated.View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({ strip: { flex: 1, flexDirection: 'row' } });
