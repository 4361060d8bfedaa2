import { useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useFontScale } from '@/platform/screen/fontScale';
import type { GarageItem } from '@/records/posts/garage';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { formatDate } from '@/ui/format/formatDate';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { useToday } from '@/ui/useNow';
import { toggled } from '../garageTabState';
import type { GaragePosts } from '../list/filterGarage';
import { buildDayMap } from './buildDayMap';
import type { CalendarFilter, CalendarFilters } from './CalendarEntry';
import { CalendarGrid } from './CalendarGrid';
import { type DayKey, dateKey, monthIndex, shiftMonth } from './calendarDays';
import { weekLabel } from './calendarTexts';
import { DayList } from './DayList';
import { FilterChip } from './FilterChip';
import { listDays } from './listDays';

type Props = {
  shown: GaragePosts;
  /** With those that the search and the ads filter hide. */
  all: GaragePosts;
  /** Ends the search and the ads filter. */
  onShowAll: () => void;
  onSelectItem: (item: GarageItem) => void;
  onSelectVkPost: (post: QueuedVkPost) => void;
  /** Gets the day of the button, or of the calendar's choice, if any. */
  onCreateNew?: (day?: DayKey) => void;
  /** Some posts are still loading, or have failed to. */
  isPartial?: boolean;
};

const LEGEND = [
  { filter: 'suggested', label: 'Предл.' },
  { filter: 'timer', label: 'Таймер' },
  { filter: 'ad', label: 'Реклама' },
] as const;

const NO_FILTERS: CalendarFilters = new Set();

/** The garage as a month or a week, with the posts of its days below. */
export function GarageCalendar({
  shown,
  all,
  onShowAll,
  onSelectItem,
  onSelectVkPost,
  onCreateNew,
  isPartial = false,
}: Props) {
  const now = useToday();
  const today = dateKey(now);
  const [mode, setMode] = useState<'month' | 'week'>('month');
  const [otherMonth, setOtherMonth] = useState<Date | null>(null);
  const anchor = otherMonth ?? now;
  const [chosenDay, setChosenDay] = useState<DayKey | null>(null);
  const [filters, setFilters] = useState(NO_FILTERS);

  const dayMap = toDayMap(shown, today);
  const list = listDays(dayMap, chosenDay, filters);
  const allDays = all === shown ? dayMap : toDayMap(all, today);
  const hiddenAbove = all === shown ? 0 : listDays(allDays, chosenDay, filters).total - list.total;
  const freeDay = chosenDay && chosenDay >= today ? chosenDay : undefined;
  const toggleFilter = (filter: CalendarFilter) => setFilters((set) => toggled(set, filter));

  // Back at the current month, the calendar moves on with the days again.
  if (otherMonth && monthIndex(otherMonth) === monthIndex(now)) setOtherMonth(null);
  const turn = (months: number) => setOtherMonth((date) => shiftMonth(date ?? now, months));

  const insets = useSafeAreaInsets();
  const window = useWindowDimensions();
  const isLandscape = window.width > window.height;
  const width = (window.width - insets.left - insets.right) / (isLandscape ? 2 : 1);

  const grid = (
    <>
      <CalendarHeader
        label={mode === 'month' ? formatDate(anchor, 'month') : weekLabel(anchor)}
        mode={mode}
        onMode={setMode}
      />
      <CalendarGrid
        mode={mode}
        anchor={anchor}
        width={width}
        dayMap={dayMap}
        allDays={allDays}
        filters={filters}
        today={today}
        chosenDay={chosenDay}
        onPressDay={(day) => setChosenDay((chosen) => (chosen === day ? null : day))}
        onShiftMonth={turn}
      />
      <View style={styles.legend}>
        {LEGEND.filter(({ filter }) => list.counts[filter] > 0).map(({ filter, label }) => (
          <FilterChip
            key={filter}
            filter={filter}
            label={`${list.counts[filter]} ${label}`}
            filters={filters}
            onToggle={toggleFilter}
          />
        ))}
      </View>
    </>
  );
  // A short window has no room for a month above a list: in landscape they stand side by side, in portrait
  // the month scrolls away with the list.
  const isShort = window.height < 640;
  return (
    <View style={[styles.calendar, isLandscape && styles.side]}>
      {isLandscape ? (
        <ScrollView
          keyboardShouldPersistTaps="handled"
          showsVerticalScrollIndicator={false}
          style={[styles.half, { width }]}
        >
          {grid}
        </ScrollView>
      ) : (
        !isShort && grid
      )}
      <View style={styles.list}>
        <DayList
          header={isShort && !isLandscape ? grid : null}
          list={list}
          hiddenAbove={hiddenAbove}
          today={today}
          isPartial={isPartial}
          filters={filters}
          onToggleFilter={toggleFilter}
          onShowAll={() => {
            setFilters(NO_FILTERS);
            onShowAll();
          }}
          onSelectItem={onSelectItem}
          onSelectVkPost={onSelectVkPost}
          // By default the new post is for the chosen day, if that isn't over.
          onCreateNew={onCreateNew && ((day = freeDay) => onCreateNew(day))}
        />
      </View>
    </View>
  );
}

const toDayMap = ({ items, postponed, suggested }: GaragePosts, today: DayKey) =>
  buildDayMap(
    items.filter(({ status }) => status !== 'sent'),
    postponed,
    suggested,
    today,
  );

const MODES = [
  { mode: 'month', label: 'мес', name: 'Месяц' },
  { mode: 'week', label: 'нед', name: 'Неделя' },
] as const;

type CalendarHeaderProps = {
  label: string;
  mode: 'month' | 'week';
  onMode: (mode: 'month' | 'week') => void;
};

/** Names the month or week on screen, and switches between the two. */
function CalendarHeader({ label, mode, onMode }: CalendarHeaderProps) {
  const { colors, fills } = useAppTheme();
  return (
    <View style={styles.header}>
      <AppText
        variant="heading"
        accessibilityRole="header"
        style={[styles.label, { flexBasis: 80 * useFontScale() }]}
      >
        {label}
      </AppText>
      <View style={[styles.modes, { backgroundColor: colors.g2 }]}>
        {MODES.map((each) => {
          const isActive = each.mode === mode;
          return (
            <AppPress
              key={each.mode}
              onPress={() => onMode(each.mode)}
              accessibilityLabel={each.name}
              aria-pressed={isActive}
              style={[styles.mode, isActive && { backgroundColor: fills.accent }]}
            >
              <AppText variant="note" weight="semibold" tone={isActive ? 'onAccent' : 'sub'}>
                {each.label}
              </AppText>
            </AppPress>
          );
        })}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  // Clips the neighbouring months, which would lie over the neighbouring tabs.
  calendar: { flex: 1, overflow: 'hidden' },
  side: { flexDirection: 'row' },
  half: { flexGrow: 0, flexShrink: 0 },
  list: { flex: 1 },
  legend: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    columnGap: Spacing.xs,
    paddingHorizontal: Spacing.sm + 2,
    paddingTop: Spacing.xs,
  },
  header: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: Spacing.sm,
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: Spacing.lg,
    paddingVertical: Spacing.sm,
  },
  label: { flexGrow: 1 },
  modes: { flexDirection: 'row', padding: 2, borderRadius: Radius.full },
  mode: { paddingHorizontal: Spacing.md, borderRadius: Radius.full },
});
