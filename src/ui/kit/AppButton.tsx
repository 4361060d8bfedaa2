import { ActivityIndicator, Pressable, StyleSheet, Text } from 'react-native';
import { hapticLight, hapticMedium } from '@/platform/haptics';
import type { Palette } from '@/ui/palettes';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Radius, Spacing } from '@/ui/tokens';

type Variant = 'primary' | 'secondary' | 'danger';

type Props = {
  title: string;
  onPress: () => void;
  variant?: Variant;
  disabled?: boolean;
  loading?: boolean;
  fullWidth?: boolean;
  /** For buttons that open and close a section. */
  expanded?: boolean;
};

export function AppButton({
  title,
  onPress,
  variant = 'primary',
  disabled = false,
  loading = false,
  fullWidth = true,
  expanded,
}: Props) {
  const { colors } = useAppTheme();
  const { fill, text } = buttonColors(variant, disabled, colors);

  function press() {
    (variant === 'primary' ? hapticMedium : hapticLight)();
    onPress();
  }

  return (
    <Pressable
      onPress={press}
      disabled={disabled || loading}
      accessibilityRole="button"
      accessibilityLabel={title}
      aria-disabled={disabled || loading}
      aria-busy={loading}
      aria-expanded={expanded}
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: fill },
        variant === 'secondary' && { borderWidth: 1, borderColor: colors.border },
        !fullWidth && styles.ownWidth,
        pressed && !disabled && styles.pressed,
      ]}
    >
      <Text style={[styles.title, { color: text }, loading && styles.hidden]}>{title}</Text>
      {loading && <ActivityIndicator size="small" color={text} style={StyleSheet.absoluteFill} />}
    </Pressable>
  );
}

function buttonColors(variant: Variant, disabled: boolean, colors: Palette) {
  if (disabled) return { fill: colors.g2, text: variant === 'primary' ? colors.dim : colors.sub };
  if (variant === 'secondary') return { fill: colors.g1, text: colors.sub };
  if (variant === 'danger') return { fill: `${colors.err}12`, text: colors.err };
  return { fill: colors.accent, text: colors.onAccent };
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
  title: { fontSize: FontSize.body, fontWeight: '600', textAlign: 'center' },
  // The title keeps its place, so that the button does not change its size while it waits.
  hidden: { opacity: 0 },
});
