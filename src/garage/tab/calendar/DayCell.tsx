/*
 * Draws one day of the calendar as a pressable cell with its number, a row of dots and, on
 * request, the count of posts. It decides only on colors and wording; which dots to show is
 * settled by the caller. A press hands back the key of the day, not the Date object.
 */
import { StyleSheet, View } from 'react-native';
import { dayAndMonth } from '@/ui/format/formatDate';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius } from '@/ui/tokens';
import { pluralPosts } from '../list/seriesSummary';
import { CALENDAR_COLORS } from './CalendarEntry';
import { type DayKey, dateKey } from './calendarDays';
import type { DayDot } from './dayDots';

type Props = {
  date: Date;
  height: number;
  /**
   * No value may occur twice, as each one is also the React key of its dot.
   */
  dots: DayDot[];
  /** All posts of the day. */
  count: number;
  /**
   * Governs only the visible number; the accessibility label names the count either way, unless it
   * is 0.
   */
  showsCount: boolean;
  isToday: boolean;
  isChosen: boolean;
  /** A day of the month before or after. */
  isOutside: boolean;
  onPress: (day: DayKey) => void;
};

export function DayCell({
  date,
  height,
  dots,
  count,
  showsCount,
  isToday,
  isChosen,
  isOutside,
  onPress,
}: Props) {
  const { colors } = useAppTheme();
  // Adds colors for the two dots that are not filters. The dots look up their color here by name,
  // so a new kind of dot needs an entry too.
  const dotColors = { ...CALENDAR_COLORS, failed: colors.err, hidden: colors.sub };
  // Hidden posts alone do not mark a day: `['hidden']` gives false, `['timer', 'hidden']` gives
  // true.
  const isMarked = dots.some((dot) => dot !== 'hidden');
  // Today's tint wins over the fill of a marked day. The appended `1f` is a hex alpha, 31 of 255
  // or about 12 %, so the accent color must be in the six-digit hex form.
  const background = isToday ? `${colors.accent}1f` : isMarked ? colors.g2 : 'transparent';
  return (
    <AppPress
      onPress={() => onPress(dateKey(date))}
      accessibilityLabel={[dayAndMonth(date), count > 0 && pluralPosts(count)]
        .filter(Boolean)
        .join(', ')}
      aria-selected={isChosen}
      style={[styles.slot, { height }]}
      haptic="selection"
    >
      <View
        style={[
          styles.cell,
          { backgroundColor: background, borderColor: isChosen ? colors.accent : 'transparent' },
        ]}
      >
        <AppText
          tone={isToday ? 'accent' : isOutside ? 'sub' : 'text'}
          weight={isToday ? 'semibold' : 'regular'}
          style={styles.number}
        >
          {date.getDate()}
        </AppText>
        <View style={styles.dots}>
          {dots.map((dot) => (
            <View key={dot} style={[styles.dot, { backgroundColor: dotColors[dot] }]} />
          ))}
        </View>
        {showsCount && (
          <AppText variant="tiny" tone="sub" style={styles.count}>
            {count > 0 ? count : ''}
          </AppText>
        )}
      </View>
    </AppPress>
  );
}

const styles = StyleSheet.create({
  slot: { flex: 1, padding: 2 },
  cell: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 3,
    borderWidth: 1.5,
    borderRadius: Radius.md,
  },
  number: { lineHeight: 18 },
  dots: { flexDirection: 'row', gap: 3, height: 5 },
  dot: { width: 5, height: 5, borderRadius: Radius.full },
  count: { lineHeight: 14 },
});
