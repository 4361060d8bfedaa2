/*
 * Draws one bar for each hourly bucket, scaled to the highest average, on a common bottom line.
 * Colour marks the best hours, and those with enough room also get their figure above the bar.
 */
import { StyleSheet, View } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius } from '@/ui/tokens';
import { formatReach } from '@/vk/formatReach';
import type { BestTime } from '../data/publishedPosts';

type Props = {
  /**
   * Drawn in the given order. The hour is the React key, so it must not repeat.
   */
  buckets: BestTime['buckets'];
  /** Best first. */
  bestHours: readonly number[];
};

/**
 * Height of the tallest bar; the chart adds 32 for the texts above and below.
 */
const HEIGHT = 100;

/** Average reach by hour of publication, with the best hours highlighted. */
export function HourlyChart({ buckets, bestHours }: Props) {
  const { colors, fills } = useAppTheme();
  const fontScale = useFontScale();
  // The 1 prevents a division by zero when there are no buckets or all averages are zero.
  const most = Math.max(1, ...buckets.map(({ avg_reach }) => avg_reach));
  // A label is wider than its bar, so it is left out next to a better hour.
  const reachRoom = Math.ceil(2 * fontScale);
  // With best hours 18, 19, 12 and normal letters the room is 2: 19 loses its label to 18, while
  // 12 keeps its own. Hours 23 and 0 count as far apart, as they are in the row.
  const hasRoom = (hour: number) =>
    !bestHours
      .slice(0, bestHours.indexOf(hour))
      .some((better) => Math.abs(better - hour) <= reachRoom);

  return (
    // Hidden from screen readers: the rows below have the main figures.
    <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.chart}>
      {buckets.map(({ hour, avg_reach, post_count }) => {
        const isBest = bestHours.includes(hour);
        // An hour without posts gets a stub of 2, one with posts at least 3, so a tiny average
        // still differs from no data.
        const hasPosts = post_count > 0;
        return (
          <View key={hour} style={styles.column}>
            {isBest && hasPosts && hasRoom(hour) && (
              <AppText variant="tiny" weight="semibold" tone="accent" style={styles.wide}>
                {formatReach(Math.round(avg_reach))}
              </AppText>
            )}
            <View
              style={[
                styles.bar,
                {
                  height: hasPosts ? Math.max(3, (avg_reach / most) * HEIGHT) : 2,
                  backgroundColor: isBest ? fills.accent : hasPosts ? colors.dim : colors.g3,
                },
              ]}
            />
            <AppText variant="tiny" weight="regular" tone="sub" style={styles.wide}>
              {hour % 3 === 0 ? hour : ' '}
            </AppText>
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  chart: { flexDirection: 'row', alignItems: 'flex-end', minHeight: HEIGHT + 32 },
  column: { flex: 1, alignItems: 'center' },
  bar: { width: '70%', borderTopLeftRadius: Radius.sm / 2, borderTopRightRadius: Radius.sm / 2 },
  wide: { width: 40, textAlign: 'center' },
});
