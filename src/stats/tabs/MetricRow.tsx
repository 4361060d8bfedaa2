/*
 * Draws one row with a colored dot, a label with an optional share beneath it, and a figure at the
 * right edge. A caller that needs its own number format passes the figure as a string.
 */
import { StyleSheet, View } from 'react-native';
import { groupDigits } from '@/ui/format/formatNumber';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

type Props = {
  label: string;
  /** Color of the dot. */
  color: string;
  /** Numbers are formatted, texts are shown as they are. */
  value: number | string;
  /** Its share, such as "40%". */
  pct?: string;
};

/** A figure in an `AppGroup`. */
export function MetricRow({ label, color, value, pct }: Props) {
  // The share is left out only when it is undefined, so "0%" is still drawn. The texts take the
  // free width, which pushes the figure to the right.
  return (
    <View accessible style={styles.row}>
      <View style={[styles.dot, { backgroundColor: color }]} />
      <View style={styles.texts}>
        <AppText>{label}</AppText>
        {pct !== undefined && (
          <AppText variant="tiny" weight="regular" tone="sub">
            {pct}
          </AppText>
        )}
      </View>
      <AppText weight="semibold" style={styles.value}>
        {typeof value === 'number' ? groupDigits(value) : value}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    minHeight: 44,
    paddingHorizontal: Spacing.lg,
    paddingVertical: Spacing.sm,
  },
  dot: { width: 10, height: 10, borderRadius: 5 },
  texts: { flex: 1 },
  value: { fontVariant: ['tabular-nums'] },
});
