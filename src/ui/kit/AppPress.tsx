import type { ComponentProps, ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { type Haptic, haptics } from '@/platform/haptics';

export type AppPressProps = Omit<ComponentProps<typeof Pressable>, 'children' | 'style'> & {
  children?: ReactNode;
  haptic?: Haptic;
  disabled?: boolean;
  /** Its request is under way: it takes no press and says so, but keeps its full colour. */
  busy?: boolean;
  /** The caller draws the pressed and the disabled look itself. */
  ownLook?: boolean;
  style?: StyleProp<ViewStyle> | ((state: { pressed: boolean }) => StyleProp<ViewStyle>);
};

/**
 * What everything that can be touched stands on: a button to a screen reader, a light tap in the hand, paler
 * while held or disabled, and 48 dp to the touch however small it is drawn. For a word alone take `AppLink`,
 * for an icon alone `IconButton`.
 */
export function AppPress({
  haptic = 'light',
  disabled = false,
  busy = false,
  ownLook = false,
  onPress,
  style,
  ...pressable
}: AppPressProps) {
  const isOff = disabled || busy;
  return (
    <Pressable
      accessibilityRole="button"
      hitSlop={REACH}
      {...pressable}
      disabled={isOff}
      aria-disabled={isOff}
      aria-busy={busy}
      onPress={(event) => {
        haptics[haptic]();
        onPress?.(event);
      }}
      style={(state) => [
        styles.least,
        typeof style === 'function' ? style(state) : style,
        !ownLook && state.pressed && styles.pressed,
        !ownLook && disabled && styles.disabled,
      ]}
    />
  );
}

const REACH = 8;

const styles = StyleSheet.create({
  // What is small stands in the middle of its target.
  least: { minWidth: 48 - 2 * REACH, minHeight: 48 - 2 * REACH, justifyContent: 'center' },
  pressed: { opacity: 0.7 },
  disabled: { opacity: 0.4 },
});
