import { ActivityIndicator, StyleSheet } from 'react-native';
import { type Fills, type Ink, tintOf } from '@/ui/colors/ink';
import type { Palette } from '@/ui/colors/palettes';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Variant = 'primary' | 'secondary' | 'danger';

type Props = {
  title: string;
  onPress: () => void;
  /** One primary button a screen; danger for what is lost by pressing. */
  variant?: Variant;
  disabled?: boolean;
  loading?: boolean;
  fullWidth?: boolean;
  /** For buttons that open and close a section. */
  expanded?: boolean;
  /** Read aloud after the title, where that alone doesn't tell what happens. */
  accessibilityHint?: string;
};

export function AppButton({
  title,
  onPress,
  variant = 'primary',
  disabled = false,
  loading = false,
  fullWidth = true,
  expanded,
  accessibilityHint,
}: Props) {
  const { colors, ink, fills } = useAppTheme();
  const { fill, text } = buttonColors(variant, disabled, { colors, ink, fills });
  return (
    <AppPress
      onPress={onPress}
      haptic={variant === 'primary' ? 'medium' : 'light'}
      disabled={disabled}
      busy={loading}
      ownLook
      accessibilityLabel={title}
      accessibilityHint={accessibilityHint}
      aria-expanded={expanded}
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: fill },
        variant === 'secondary' && { borderWidth: 1, borderColor: colors.border },
        variant === 'primary' && !disabled && { borderWidth: 1, borderColor: fills.edge },
        !fullWidth && styles.ownWidth,
        pressed && !disabled && styles.pressed,
      ]}
    >
      <AppText variant="action" style={[styles.title, { color: text }, loading && styles.hidden]}>
        {title}
      </AppText>
      {loading && <ActivityIndicator size="small" color={text} style={StyleSheet.absoluteFill} />}
    </AppPress>
  );
}

type Theme = { colors: Palette; ink: Ink; fills: Fills };

function buttonColors(variant: Variant, disabled: boolean, { colors, ink, fills }: Theme) {
  if (disabled) return { fill: colors.g2, text: variant === 'primary' ? ink.dim : ink.sub };
  if (variant === 'secondary') return { fill: colors.g1, text: ink.sub };
  if (variant === 'danger') return { fill: tintOf(colors.err), text: ink.err };
  return { fill: fills.accent, text: ink.onAccent };
}

const styles = StyleSheet.create({
  button: {
    minHeight: 48,
    paddingVertical: Spacing.sm,
    paddingHorizontal: Spacing.lg,
    borderRadius: Radius.lg,
    alignItems: 'center',
    justifyContent: 'center',
  },
  ownWidth: { alignSelf: 'flex-start' },
  pressed: { opacity: 0.7 },
  title: { textAlign: 'center' },
  // The title keeps its place, so that the button does not change its size while it waits.
  hidden: { opacity: 0 },
});
