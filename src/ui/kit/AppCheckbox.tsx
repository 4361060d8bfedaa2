import { Pressable, StyleSheet, Text, View } from 'react-native';
import { hapticLight } from '@/platform/haptics';
import { CheckMark } from '@/ui/kit/CheckMark';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Spacing } from '@/ui/tokens';

type Props = { label: string; subtitle?: string; checked: boolean; onToggle: () => void };

export function AppCheckbox({ label, subtitle, checked, onToggle }: Props) {
  const { colors } = useAppTheme();
  return (
    <Pressable
      onPress={() => {
        hapticLight();
        onToggle();
      }}
      accessibilityRole="checkbox"
      accessibilityLabel={label}
      aria-checked={checked}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <CheckMark checked={checked} />
      <View style={styles.texts}>
        <Text style={[styles.label, { color: colors.text }]}>{label}</Text>
        {subtitle ? <Text style={[styles.subtitle, { color: colors.sub }]}>{subtitle}</Text> : null}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    minHeight: 44,
    paddingHorizontal: Spacing.lg,
    paddingVertical: Spacing.md,
  },
  pressed: { opacity: 0.7 },
  texts: { flex: 1 },
  label: { fontSize: FontSize.body },
  subtitle: { fontSize: FontSize.sm, marginTop: 2 },
});
