import { Pressable, StyleSheet, Text, View } from 'react-native';
import { hapticSelection } from '@/platform/haptics';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Radius } from '@/ui/tokens';
import { pluralPosts } from '../list/seriesSummary';
import { CALENDAR_COLORS } from './CalendarEntry';
import { type DayKey, dateKey } from './calendarDays';
import { dayAndMonth } from './calendarTexts';
import type { DayDot } from './dayDots';

type Props = {
  date: Date;
  height: number;
  dots: DayDot[];
  /** All posts of the day. */
  count: number;
  showsCount?: boolean;
  isToday: boolean;
  isChosen: boolean;
  /** A day of the month before or after. */
  isOutside?: boolean;
  onPress: (day: DayKey) => void;
};

export function DayCell({
  date,
  height,
  dots,
  count,
  showsCount = false,
  isToday,
  isChosen,
  isOutside = false,
  onPress,
}: Props) {
  const { colors } = useAppTheme();
  const isMarked = dots.length > 0;
  const background = isToday ? `${colors.accent}1f` : isMarked ? colors.g2 : 'transparent';
  return (
    <Pressable
      onPress={() => {
        hapticSelection();
        onPress(dateKey(date));
      }}
      accessibilityRole="button"
      accessibilityLabel={[dayAndMonth(date), count > 0 && pluralPosts(count)]
        .filter(Boolean)
        .join(', ')}
      aria-selected={isChosen}
      style={({ pressed }) => [styles.place, { height }, pressed && styles.pressed]}
    >
      <View
        style={[
          styles.cell,
          { backgroundColor: background, borderColor: isChosen ? colors.accent : 'transparent' },
        ]}
      >
        <Text
          style={[
            styles.number,
            { color: isToday ? colors.accent : isOutside ? colors.dim : colors.text },
            isToday && styles.today,
          ]}
        >
          {date.getDate()}
        </Text>
        <View style={styles.dots}>
          {dots.map((dot) => (
            <View
              key={dot}
              style={[
                styles.dot,
                { backgroundColor: dot === 'failed' ? colors.err : CALENDAR_COLORS[dot] },
              ]}
            />
          ))}
        </View>
        {showsCount && (
          <Text style={[styles.count, { color: colors.sub }]}>{count > 0 ? count : ''}</Text>
        )}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  place: { flex: 1, padding: 2 },
  pressed: { opacity: 0.6 },
  cell: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 3,
    borderWidth: 1.5,
    borderRadius: Radius.md,
  },
  number: { fontSize: FontSize.body, lineHeight: 18, fontVariant: ['tabular-nums'] },
  today: { fontWeight: '600' },
  dots: { flexDirection: 'row', gap: 3, height: 5 },
  dot: { width: 5, height: 5, borderRadius: Radius.full },
  count: { fontSize: FontSize.xs, lineHeight: 14, fontVariant: ['tabular-nums'] },
});
