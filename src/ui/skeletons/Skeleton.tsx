import { useEffect } from 'react';
import type { DimensionValue } from 'react-native';
import Animated, {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius } from '@/ui/tokens';

type Props = { width?: DimensionValue; height?: number; radius?: number };

/** A pulsing placeholder for content that is loading. */
export function Skeleton({ width = '100%', height = 14, radius = Radius.sm }: Props) {
  const { colors } = useAppTheme();
  const opacity = useSharedValue(0.4);
  const isInFront = useIsInFront();
  useEffect(() => {
    // No animation in a hidden tab, which would otherwise run as long as the app.
    if (!isInFront) return;
    const pulse = withTiming(1, { duration: 800, easing: Easing.inOut(Easing.ease) });
    opacity.set(withRepeat(pulse, -1, true));
    return () => opacity.set(0.4);
  }, [opacity, isInFront]);
  const pulsing = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return (
    <Animated.View
      style={[{ width, height, borderRadius: radius, backgroundColor: `${colors.dim}59` }, pulsing]}
    />
  );
}
