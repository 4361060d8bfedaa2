import { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';

/** Hides off-screen pages from keyboard focus, and from tests that look for visible elements. */
export function usePageVisibility(index: number, width: number, offset: SharedValue<number>) {
  return useAnimatedStyle(() => {
    const isOnScreen = Math.abs(offset.get() + index * width) < width;
    return { visibility: isOnScreen ? 'inherit' : 'hidden' } as object;
  });
}
