import { useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { GarageItem } from '@/records/posts/garage';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { formatDate } from '@/ui/text/formatDate';
import { Radius, Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';
import { toggled } from '../garageTabState';
import { buildDayMap } from './buildDayMap';
import type { CalendarFilter, CalendarFilters } from './CalendarEntry';
import { CalendarGrid } from './CalendarGrid';
import { type DayKey, dateKey, shiftMonth } from './calendarDays';
import { weekLabel } from './calendarTexts';
import { DayList } from './DayList';
import { FilterChip } from './FilterChip';
import { listDays } from './listDays';

type Props = {
  items: GarageItem[];
  vkPostponed: QueuedVkPost[];
  vkSuggested?: QueuedVkPost[];
  onSelectItem: (item: GarageItem) => void;
  onSelectVkPost: (post: QueuedVkPost) => void;
  /** Without a day when none is chosen by the button pressed. */
  onCreateNew?: (day?: DayKey) => void;
};

const MODES = [
  { mode: 'month', label: 'мес', name: 'Месяц' },
  { mode: 'week', label: 'нед', name: 'Неделя' },
] as const;

const LEGEND = [
  { filter: 'suggested', label: 'Предл.' },
  { filter: 'timer', label: 'Таймер' },
  { filter: 'ad', label: 'Реклама' },
] as const;

const NO_POSTS: QueuedVkPost[] = [];
const NO_FILTERS: CalendarFilters = new Set();

/** The garage as a month or a week, with the posts of its days below. */
export function GarageCalendar({
  items,
  vkPostponed,
  vkSuggested = NO_POSTS,
  onSelectItem,
  onSelectVkPost,
  onCreateNew,
}: Props) {
  const today = dateKey(useNow());
  const [mode, setMode] = useState<'month' | 'week'>('month');
  const [anchor, setAnchor] = useState(() => new Date());
  const [chosenDay, setChosenDay] = useState<DayKey | null>(null);
  const [filters, setFilters] = useState(NO_FILTERS);

  const dayMap = buildDayMap(items, vkPostponed, vkSuggested, today);
  const list = listDays(dayMap, chosenDay, filters);
  const toggleFilter = (filter: CalendarFilter) => setFilters((set) => toggled(set, filter));

  const insets = useSafeAreaInsets();
  const window = useWindowDimensions();
  const isSide = window.width > window.height;
  const width = (window.width - insets.left - insets.right) / (isSide ? 2 : 1);

  const grid = (
    <>
      <Header
        label={mode === 'month' ? formatDate(anchor, 'month') : weekLabel(anchor)}
        mode={mode}
        onMode={setMode}
      />
      <CalendarGrid
        mode={mode}
        anchor={anchor}
        width={width}
        dayMap={dayMap}
        filters={filters}
        today={today}
        chosenDay={chosenDay}
        onPressDay={(day) => setChosenDay((chosen) => (chosen === day ? null : day))}
        onShiftMonth={(months) => setAnchor((date) => shiftMonth(date, months))}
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
  // A low window has no room for a month above a list: they stand side by side or scroll as one.
  const isLow = window.height < 640;
  return (
    <View style={[styles.calendar, isSide && styles.side]}>
      {isSide ? (
        <ScrollView showsVerticalScrollIndicator={false} style={[styles.half, { width }]}>
          {grid}
        </ScrollView>
      ) : (
        !isLow && grid
      )}
      <View style={styles.list}>
        <DayList
          header={isLow && !isSide ? grid : null}
          list={list}
          today={today}
          filters={filters}
          onToggleFilter={toggleFilter}
          onSelectItem={onSelectItem}
          onSelectVkPost={onSelectVkPost}
          onCreateNew={onCreateNew}
        />
      </View>
    </View>
  );
}

type HeaderProps = {
  label: string;
  mode: 'month' | 'week';
  onMode: (mode: 'month' | 'week') => void;
};

function Header({ label, mode, onMode }: HeaderProps) {
  const { colors, fills } = useAppTheme();
  return (
    <View style={styles.header}>
      <AppText variant="heading" accessibilityRole="header">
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
  // The months beside the one on screen must not lie over the neighbouring tabs.
  calendar: { flex: 1, overflow: 'hidden' },
  side: { flexDirection: 'row' },
  half: { flexGrow: 0, flexShrink: 0 },
  list: { flex: 1 },
  header: {
    flexDirection: 'row',
    gap: Spacing.sm,
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: Spacing.lg,
    paddingVertical: Spacing.sm,
  },
  modes: { flexDirection: 'row', padding: 2, borderRadius: Radius.full },
  mode: { paddingHorizontal: Spacing.md, borderRadius: Radius.full },
  legend: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    paddingHorizontal: Spacing.sm,
    paddingTop: Spacing.xs,
  },
});
