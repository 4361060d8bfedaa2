import { ActivityIndicator, StyleSheet } from 'react-native';
import { type Fills, getTint, type Ink } from '@/ui/colors/ink';
import type { Palette } from '@/ui/colors/palettes';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useNameOnCard } from '@/ui/kit/CardSubject';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Variant = 'primary' | 'secondary' | 'danger';

type Props = {
  title: string;
  onPress: () => void;
  /** At most one "primary" button on a screen; "danger" for destructive actions. */
  variant?: Variant;
  disabled?: boolean;
  loading?: boolean;
  /** Replaces the title while `loading`, instead of the spinner: "Удаляем…". */
  busyTitle?: string;
  fullWidth?: boolean;
  /** For buttons that open and close a section. */
  expanded?: boolean;
  /** For screen readers, where the title alone doesn't tell what happens. */
  accessibilityHint?: string;
};

export function AppButton({
  title,
  onPress,
  variant = 'primary',
  disabled = false,
  loading = false,
  busyTitle,
  fullWidth = true,
  expanded,
  accessibilityHint,
}: Props) {
  const { colors, ink, fills } = useAppTheme();
  const { fill, text } = buttonColors(variant, disabled, { colors, ink, fills });
  const shownTitle = (loading && busyTitle) || title;
  const name = useNameOnCard(shownTitle);
  const isSpinning = loading && !busyTitle;
  return (
    <AppPress
      onPress={onPress}
      haptic={variant === 'primary' ? 'medium' : 'light'}
      disabled={disabled}
      busy={loading}
      ownLook
      accessibilityLabel={name}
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
      <AppText variant="action" centred style={[{ color: text }, isSpinning && styles.hidden]}>
        {shownTitle}
      </AppText>
      {isSpinning && (
        <ActivityIndicator size="small" color={text} style={StyleSheet.absoluteFill} />
      )}
    </AppPress>
  );
}

type Theme = { colors: Palette; ink: Ink; fills: Fills };

function buttonColors(variant: Variant, disabled: boolean, { colors, ink, fills }: Theme) {
  if (disabled) return { fill: colors.g2, text: variant === 'primary' ? ink.dim : ink.sub };
  if (variant === 'secondary') return { fill: colors.g1, text: ink.sub };
  if (variant === 'danger') return { fill: getTint(colors.err), text: ink.err };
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
  // Invisible instead of removed, so that the button keeps its size while it loads.
  hidden: { opacity: 0 },
});
