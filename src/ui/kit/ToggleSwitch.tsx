/*
 * Draws a switch whose thumb slides and whose track changes colour, both driven by one shared
 * progress from 0 (off) to 1 (on). A press only asks the caller for the opposite value. When
 * `value` changes, the effect animates the progress, and both animated styles follow it.
 */
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { AppPress } from '@/ui/kit/AppPress';
import { useNameOnCard } from '@/ui/kit/CardSubject';
import { useAppTheme } from '@/ui/ThemeProvider';

type Props = {
  value: boolean;
  onValueChange: (next: boolean) => void;
  disabled?: boolean;
  /** The colour of the track, where the theme's own wouldn't be visible. */
  accentColor?: string;
  /**
   * The track's colour while the switch is off; `accentColor` is the one for on.
   */
  dimColor?: string;
  accessibilityLabel: string;
  /** Reserves room for a large touch target, for a switch outside a row. */
  largeTarget?: boolean;
};

/** A controlled switch: it moves only when the caller passes a new `value`. */
export function ToggleSwitch({
  value,
  onValueChange,
  disabled = false,
  accentColor,
  dimColor,
  accessibilityLabel,
  largeTarget = false,
}: Props) {
  const { colors, fills } = useAppTheme();
  const name = useNameOnCard(accessibilityLabel);
  const [on, off] = [accentColor ?? fills.edge, dimColor ?? colors.g3];
  // Starts at the end that matches `value`, so a switch that is already on doesn't slide when it
  // first appears.
  const progress = useSharedValue(value ? 1 : 0);
  useEffect(() => {
    progress.set(withTiming(value ? 1 : 0, { duration: 200 }));
  }, [value, progress]);
  // The colour doesn't blend: it flips when the thumb has passed the middle of its way.
  const track = useAnimatedStyle(() => ({
    backgroundColor: progress.get() > 0.5 ? on : off,
  }));
  // The thumb travels 18: the track's 44 less its padding of 2 on both sides and the thumb's 22. A
  // change to one of these sizes needs a new distance.
  const thumb = useAnimatedStyle(() => ({ transform: [{ translateX: progress.get() * 18 }] }));

  return (
    <AppPress
      onPress={() => onValueChange(!value)}
      haptic="selection"
      disabled={disabled}
      ownLook
      accessibilityRole="switch"
      accessibilityLabel={name}
      aria-checked={value}
      style={[styles.target, largeTarget && styles.largeTarget, disabled && styles.disabled]}
    >
      <Animated.View style={[styles.track, track]}>
        <Animated.View style={[styles.thumb, thumb]} />
      </Animated.View>
    </AppPress>
  );
}

const styles = StyleSheet.create({
  target: { alignItems: 'center', justifyContent: 'center' },
  largeTarget: { minWidth: 48, minHeight: 48 },
  disabled: { opacity: 0.5 },
  track: {
    width: 44,
    height: 26,
    borderRadius: 13,
    paddingHorizontal: 2,
    justifyContent: 'center',
  },
  thumb: { width: 22, height: 22, borderRadius: 11, backgroundColor: '#FFFFFF' },
});
