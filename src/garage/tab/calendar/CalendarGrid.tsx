import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import type { DayMap } from './buildDayMap';
import type { CalendarEntry, CalendarFilters } from './CalendarEntry';
import {
  type DayKey,
  dateKey,
  getMonthCells,
  getWeekCells,
  getWeekStart,
  monthIndex,
} from './calendarDays';
import { WEEKDAY_HEADS } from './calendarTexts';
import { DayCell } from './DayCell';
import { type DayDot, dayDots } from './dayDots';
import { MonthPager } from './MonthPager';

type Shared = {
  dayMap: DayMap;
  /** With the posts that the search and the filter above the calendar hide. */
  allDays: DayMap;
  filters: CalendarFilters;
  today: DayKey;
  chosenDay: DayKey | null;
  onPressDay: (day: DayKey) => void;
};

type Props = Shared & {
  mode: 'month' | 'week';
  anchor: Date;
  width: number;
  onShiftMonth: (months: number) => void;
};

const NO_DOTS: DayDot[] = [];
const NO_ENTRIES: CalendarEntry[] = [];
const WEEK_ROW_HEIGHT = 72;

/** The weekdays, and below them the month, which can be swiped, or the week. */
export function CalendarGrid({ mode, anchor, width, onShiftMonth, ...shared }: Props) {
  const { today } = shared;
  // In a short window smaller rows leave more room for the list below.
  const rowHeight = useWindowDimensions().height < 740 ? 38 : 46;
  return (
    <>
      <View style={styles.row}>
        {WEEKDAY_HEADS.map((head) => (
          <AppText variant="note" weight="semibold" tone="sub" key={head} style={styles.head}>
            {head}
          </AppText>
        ))}
      </View>
      {mode === 'month' ? (
        <MonthPager
          // Only swipes move its strip: a month that comes by itself begins a new one.
          key={today.slice(0, 7)}
          month={monthIndex(anchor)}
          width={width}
          height={6 * rowHeight}
          onShift={onShiftMonth}
          renderMonth={(month) => <Month month={month} rowHeight={rowHeight} {...shared} />}
        />
      ) : (
        <Week dates={getWeekCells(getWeekStart(anchor))} height={WEEK_ROW_HEIGHT} {...shared} />
      )}
    </>
  );
}

function Month({ month, rowHeight, ...shared }: Shared & { month: number; rowHeight: number }) {
  const dates = getMonthCells(Math.floor(month / 12), month % 12);
  return [0, 7, 14, 21, 28, 35].map((first) => (
    <Week
      key={first}
      dates={dates.slice(first, first + 7)}
      month={month}
      height={rowHeight}
      {...shared}
    />
  ));
}

type WeekProps = Shared & {
  dates: Date[];
  height: number;
  /** The month on screen; days of others are dimmed. */
  month?: number;
};

function Week({ dates, height, month, dayMap, allDays, filters, ...shared }: WeekProps) {
  const { today, chosenDay, onPressDay } = shared;
  return (
    <View style={styles.row}>
      {dates.map((date) => {
        const day = dateKey(date);
        const all = allDays.get(day) ?? NO_ENTRIES;
        const isOutside = month !== undefined && monthIndex(date) !== month;
        return (
          <DayCell
            key={day}
            date={date}
            height={height}
            dots={isOutside ? NO_DOTS : dayDots(dayMap.get(day) ?? NO_ENTRIES, filters, all)}
            count={all.length}
            showsCount={month === undefined}
            isToday={day === today}
            isChosen={day === chosenDay}
            isOutside={isOutside}
            onPress={onPressDay}
          />
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  // With the padding of the cells their edges stand under those of the cards.
  row: { flexDirection: 'row', paddingHorizontal: Spacing.lg - 2 },
  head: { flex: 1, textAlign: 'center', paddingVertical: Spacing.xs },
});
