import type { ComponentProps, ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { type Haptic, haptics } from '@/platform/haptics';
import { notePress } from '@/platform/screen/readerFocus';

export type AppPressProps = Omit<ComponentProps<typeof Pressable>, 'children' | 'style'> & {
  children?: ReactNode;
  haptic?: Haptic;
  disabled?: boolean;
  /** A request is running: ignores presses and tells screen readers so, but isn't dimmed like `disabled`. */
  busy?: boolean;
  /** The caller styles the pressed and the disabled state itself. */
  ownLook?: boolean;
  /** For a button that stays pressed, such as a filter. */
  'aria-pressed'?: boolean;
  style?: StyleProp<ViewStyle> | ((state: { pressed: boolean }) => StyleProp<ViewStyle>);
};

/**
 * The base of everything that can be pressed: a button for screen readers, with haptic feedback, dimmed while pressed
 * or disabled, and with a touch target of 48 dp even if it looks smaller. For a single word use `AppLink`, for a
 * single icon `IconButton`.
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
      // Android has no word for a button that stays pressed, but one for a control that is checked.
      accessibilityState={{ checked: pressable['aria-pressed'] }}
      {...pressable}
      disabled={isOff}
      aria-disabled={isOff}
      aria-busy={busy}
      onPress={(event) => {
        haptics[haptic]();
        notePress(event.currentTarget);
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
  // Centres small content in its touch target.
  least: { minWidth: 48 - 2 * REACH, minHeight: 48 - 2 * REACH, justifyContent: 'center' },
  pressed: { opacity: 0.7 },
  disabled: { opacity: 0.4 },
});
