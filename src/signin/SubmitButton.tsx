import { Pressable, StyleSheet, Text } from 'react-native';
import { hapticMedium } from '@/platform/haptics';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Radius, Spacing } from '@/ui/tokens';

type Props = {
  title: string;
  onPress: () => void;
  disabled: boolean;
  disabledOpacity: number;
  busy: boolean;
};

export function SubmitButton({ title, onPress, disabled, disabledOpacity, busy }: Props) {
  const { colors } = useAppTheme();

  function press() {
    hapticMedium();
    onPress();
  }

  return (
    <Pressable
      onPress={press}
      disabled={disabled}
      accessibilityRole="button"
      aria-disabled={disabled}
      aria-busy={busy}
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: colors.accent },
        disabled ? { opacity: disabledOpacity } : pressed && styles.pressed,
      ]}
    >
      <Text style={[styles.title, { color: colors.onAccent }]}>{title}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    minHeight: 52,
    paddingVertical: Spacing.md,
    paddingHorizontal: Spacing.lg,
    borderRadius: Radius.lg,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.8 },
  title: { fontSize: FontSize.xl, fontWeight: '600', textAlign: 'center' },
});
