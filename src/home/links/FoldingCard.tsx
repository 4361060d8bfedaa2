import { type ReactNode, useEffect } from 'react';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { clipped } from '@/platform/screen/clipped';
import { Spacing } from '@/ui/tokens';
import { FOLD_MS } from './createSlots';

/** Folds up its content before it is removed, so that the list doesn't jump. */
export function FoldingCard({ isFolding, children }: { isFolding: boolean; children: ReactNode }) {
  const height = useSharedValue(0);
  const share = useSharedValue(1);
  useEffect(() => {
    if (isFolding) share.set(withTiming(0, { duration: FOLD_MS }));
  }, [isFolding, share]);
  const fold = useAnimatedStyle(() => {
    const left = share.get();
    const look = { opacity: left, marginBottom: Spacing.md * left };
    return isFolding ? { ...look, height: height.get() * left } : look;
  });
  return (
    <Animated.View
      onLayout={({ nativeEvent }) => {
        if (!isFolding) height.set(nativeEvent.layout.height);
      }}
      style={[isFolding && clipped, fold]}
    >
      {children}
    </Animated.View>
  );
}
