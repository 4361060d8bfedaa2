import { StyleSheet, View } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { CheckMark } from '@/ui/kit/CheckMark';
import { Spacing } from '@/ui/tokens';

type Props = { label: string; subtitle?: string; checked: boolean; onToggle: () => void };

export function AppCheckbox({ label, subtitle, checked, onToggle }: Props) {
  return (
    <AppPress
      onPress={onToggle}
      accessibilityRole="checkbox"
      accessibilityLabel={label}
      accessibilityHint={subtitle}
      aria-checked={checked}
      style={styles.row}
    >
      <CheckMark checked={checked} />
      <View style={styles.texts}>
        <AppText>{label}</AppText>
        {subtitle ? (
          <AppText variant="note" tone="sub" style={styles.subtitle}>
            {subtitle}
          </AppText>
        ) : null}
      </View>
    </AppPress>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    minHeight: 48,
    paddingHorizontal: Spacing.lg,
    paddingVertical: Spacing.md,
  },
  texts: { flex: 1 },
  subtitle: { marginTop: 2 },
});
