import { Pressable, StyleSheet, Text } from 'react-native';
import { hapticLight } from '@/platform/haptics';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Radius, Spacing } from '@/ui/tokens';

type Props = { label: string; active: boolean; onPress: () => void; disabled?: boolean };

export function AppChip({ label, active, onPress, disabled = false }: Props) {
  const { colors } = useAppTheme();
  return (
    <Pressable
      onPress={() => {
        hapticLight();
        onPress();
      }}
      disabled={disabled}
      hitSlop={{ top: 4, bottom: 4 }}
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-selected={active}
      aria-disabled={disabled}
      style={({ pressed }) => [
        styles.chip,
        { backgroundColor: active ? colors.accent : colors.g2 },
        pressed && styles.pressed,
        disabled && styles.disabled,
      ]}
    >
      <Text style={[styles.label, { color: active ? colors.onAccent : colors.text }]}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  chip: { borderRadius: Radius.xl, paddingHorizontal: Spacing.lg, paddingVertical: Spacing.sm },
  pressed: { opacity: 0.7 },
  disabled: { opacity: 0.4 },
  label: { fontSize: FontSize.md, fontWeight: '600' },
});
