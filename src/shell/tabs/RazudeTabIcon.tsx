import { StyleSheet } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { RazudeMonogram } from '@/ui/RazudeMonogram';

type Props = { tabIndex: number; activeIdx: SharedValue<number> };

export function RazudeTabIcon({ tabIndex, activeIdx }: Props) {
  const opacity = useAnimatedStyle(() => ({ opacity: activeIdx.get() === tabIndex ? 1 : 0.5 }));
  return (
    <Animated.View style={[styles.tile, opacity]}>
      <RazudeMonogram size={18} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  tile: {
    width: 28,
    height: 28,
    borderRadius: 7,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.12)',
    backgroundColor: '#1C1C2E',
    alignItems: 'center',
    justifyContent: 'center',
  },
});
