/*
 * Dims the page behind a sheet and calls whatever `press` holds at the moment of the touch, so the
 * handler can change without rendering this again.
 */
import type { BottomSheetBackdropProps } from '@gorhom/bottom-sheet';
import type { RefObject } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import Animated, { Extrapolation, interpolate, useAnimatedStyle } from 'react-native-reanimated';

type Props = BottomSheetBackdropProps & { press: RefObject<() => void> };

export function SheetBackdrop({ press, animatedIndex, style }: Props) {
  // Follows the sheet's movement: index -1 gives 0, -0.5 gives 0.25, and from 0 upwards it stays
  // at 0.5.
  const fading = useAnimatedStyle(() => ({
    opacity: interpolate(animatedIndex.get(), [-1, 0], [0, 0.5], Extrapolation.CLAMP),
  }));
  return (
    <Animated.View style={[style, styles.black, fading]}>
      <Pressable
        onPress={() => press.current()}
        accessibilityRole="button"
        accessibilityLabel="Закрыть"
        style={styles.fill}
      />
    </Animated.View>
  );
}

const styles = StyleSheet.create({ black: { backgroundColor: '#000000' }, fill: { flex: 1 } });
