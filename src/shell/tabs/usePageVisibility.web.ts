import { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';

/** Keeps pages outside the window out of reach of the keyboard and of everything that looks for visible things. */
export function usePageVisibility(index: number, width: number, offset: SharedValue<number>) {
  return useAnimatedStyle(() => {
    const isOnScreen = Math.abs(offset.get() + index * width) < width;
    return { visibility: isOnScreen ? 'inherit' : 'hidden' } as object;
  });
}
