import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import type { DayMap } from './buildDayMap';
import type { CalendarFilters } from './CalendarEntry';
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
const WEEK_ROW_HEIGHT = 72;

/** The weekday heads, and below them the months to turn or the one week. */
export function CalendarGrid({ mode, anchor, width, onShiftMonth, ...shared }: Props) {
  // A low window leaves more of itself to the list below.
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
          month={monthIndex(anchor)}
          width={width}
          height={6 * rowHeight}
          onShift={onShiftMonth}
          renderMonth={(month) => <Month month={month} rowHeight={rowHeight} {...shared} />}
        />
      ) : (
        <Week anchor={anchor} {...shared} />
      )}
    </>
  );
}

function Month({
  month,
  rowHeight,
  dayMap,
  filters,
  today,
  chosenDay,
  onPressDay,
}: Shared & { month: number; rowHeight: number }) {
  const dates = getMonthCells(Math.floor(month / 12), month % 12);
  return [0, 1, 2, 3, 4, 5].map((week) => (
    <View key={week} style={styles.row}>
      {dates.slice(week * 7, week * 7 + 7).map((date) => {
        const day = dateKey(date);
        const entries = dayMap.get(day);
        const isOutside = monthIndex(date) !== month;
        return (
          <DayCell
            key={day}
            date={date}
            height={rowHeight}
            dots={entries && !isOutside ? dayDots(entries, filters) : NO_DOTS}
            count={entries?.length ?? 0}
            isToday={day === today}
            isChosen={day === chosenDay}
            isOutside={isOutside}
            onPress={onPressDay}
          />
        );
      })}
    </View>
  ));
}

function Week({
  anchor,
  dayMap,
  filters,
  today,
  chosenDay,
  onPressDay,
}: Shared & { anchor: Date }) {
  return (
    <View style={styles.row}>
      {getWeekCells(getWeekStart(anchor)).map((date) => {
        const day = dateKey(date);
        const entries = dayMap.get(day);
        return (
          <DayCell
            key={day}
            date={date}
            height={WEEK_ROW_HEIGHT}
            dots={entries ? dayDots(entries, filters) : NO_DOTS}
            count={entries?.length ?? 0}
            showsCount
            isToday={day === today}
            isChosen={day === chosenDay}
            onPress={onPressDay}
          />
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', paddingHorizontal: Spacing.sm },
  head: { flex: 1, textAlign: 'center', paddingVertical: Spacing.xs },
});
