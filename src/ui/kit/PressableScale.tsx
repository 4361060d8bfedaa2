/*
 * Shrinks a pressable while a finger is on it and lets it grow back on release. The press handlers
 * only set a shared value, and the animated style derives the transform from it, so a press needs
 * no React render here.
 */
import type { ComponentProps, ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { Pressable } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { type Haptic, haptics } from '@/platform/haptics';

const AnimatedPressable = Animated.createAnimatedComponent(Pressable);

type Props = Omit<ComponentProps<typeof Pressable>, 'style' | 'children'> & {
  children: ReactNode;
  scaleValue?: number;
  haptic?: Haptic;
  style?: StyleProp<ViewStyle>;
};

export function PressableScale({
  children,
  scaleValue = 0.97,
  haptic = 'none',
  onPressIn,
  onPressOut,
  style,
  ...pressable
}: Props) {
  const scale = useSharedValue(1);
  const scaled = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));
  return (
    <AnimatedPressable
      {...pressable}
      onPressIn={(event) => {
        scale.set(withTiming(scaleValue, { duration: 80 }));
        // The default 'none' is looked up and called too, so the table needs a function under that
        // key as well.
        haptics[haptic]();
        onPressIn?.(event);
      }}
      onPressOut={(event) => {
        scale.set(withTiming(1, { duration: 120 }));
        onPressOut?.(event);
      }}
      style={[scaled, style]}
    >
      {children}
    </AnimatedPressable>
  );
}
