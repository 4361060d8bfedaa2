import { StyleSheet, View } from 'react-native';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';

/** `current` counts from 0. */
export function ProgressBar({ current, total }: { current: number; total: number }) {
  const { colors, fills } = useAppTheme();
  return (
    <View style={styles.bar}>
      <View style={[styles.line, { backgroundColor: colors.border }]}>
        <View
          style={[
            styles.line,
            { backgroundColor: fills.edge, width: `${((current + 1) / total) * 100}%` },
          ]}
        />
      </View>
      <AppText variant="note" tone="sub" style={styles.label}>
        {`Шаг ${current + 1} из ${total}`}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { gap: Spacing.xs, paddingHorizontal: Spacing.lg, paddingBottom: Spacing.xs },
  line: { height: 3, borderRadius: 2 },
  label: { textAlign: 'right' },
});
