/*
 * Draws one row of a bar list: label, count, bar and share. Rows of one list need the same
 * `maxValue`, since it sets both the scale of the bars and the width of the count column. With
 * large fonts the label moves to a line of its own above the rest.
 */
import { StyleSheet, View } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';
import { groupDigits } from '@/ui/format/formatNumber';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';

type Props = {
  label: string;
  value: number;
  pct: string;
  color: string;
  /** The largest value of all rows; its bar has the full width. */
  maxValue: number;
};

/**
 * Assumed width of one character of the count, separators included, before font scaling.
 */
const DIGIT = 7.5;

/** One audience group with its count, bar and share. */
export function DemoBarRow({ label, value, pct, color, maxValue }: Props) {
  const { colors } = useAppTheme();
  const fontScale = useFontScale();
  // Percent of the track. Small values are raised to 2 so that the bar stays visible: 5 of 1000
  // would be 0.5. A `maxValue` of 0 gives no bar and avoids a division by zero.
  const width = maxValue > 0 ? Math.max(2, (value / maxValue) * 100) : 0;
  // The same in every row, so that the bars are aligned.
  const countWidth = Math.max(36, groupDigits(maxValue).length * DIGIT) * fontScale;
  // The label's width of 100 doesn't grow with the font, so above this scale it takes a full line
  // and the row wraps.
  const isLarge = fontScale > 1.2;
  return (
    <View accessible style={[styles.row, isLarge && styles.wrapped]}>
      <AppText variant="note" numberOfLines={1} style={isLarge ? styles.whole : styles.label}>
        {label}
      </AppText>
      <AppText variant="note" tone="sub" style={[styles.figure, { width: countWidth }]}>
        {groupDigits(value)}
      </AppText>
      <View style={[styles.track, { backgroundColor: colors.g2 }]}>
        <View style={[styles.bar, { backgroundColor: color, width: `${width}%` }]} />
      </View>
      <AppText variant="note" tone="sub" style={[styles.figure, { width: 44 * fontScale }]}>
        {pct}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm, minHeight: 32 },
  wrapped: { flexWrap: 'wrap', rowGap: 2, paddingVertical: Spacing.xs },
  label: { width: 100 },
  whole: { width: '100%' },
  figure: { textAlign: 'right', fontVariant: ['tabular-nums'] },
  track: { flex: 1, height: 14, borderRadius: 7, overflow: 'hidden' },
  bar: { height: 14, borderRadius: 7 },
});
