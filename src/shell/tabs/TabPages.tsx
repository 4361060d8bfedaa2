import { StyleSheet } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { HomeScreen } from '@/home/HomeScreen';
import { ROUTES } from '@/navigation/routes';
import type { Screens } from '../screens';
import { TabPage } from './TabPage';
import type { useTabStrip } from './useTabStrip';

type Props = {
  strip: ReturnType<typeof useTabStrip>;
  width: number;
  /** Whether the first page, "Le", is mounted; the others follow once they are loaded. */
  isFirstMounted: boolean;
  screens: Screens | undefined;
};

/** All tab pages side by side in a strip, which swipes and presses move. */
export function TabPages({ strip, width, isFirstMounted, screens }: Props) {
  const { gesture, offset, activeTab, logicalTab, garageResets } = strip;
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
          >
            {key === 'home'
              ? isFirstMounted && <HomeScreen />
              : screens?.tabScreens[key]({ garageResets })}
          </TabPage>
        ))}
      </Animated.View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({ strip: { flex: 1, flexDirection: 'row' } });
