/*
 * Flattens the days, a possible notice and the posts without a time into one array of typed rows,
 * and shows it as a single list. `toRows` alone decides which rows exist and in what order;
 * `renderRow` only turns a row into its component. Filters, selection of a post and creation are
 * all reported to the parent through props, and the list keeps no state of its own.
 */
import { FlashList, type ListRenderItem } from '@shopify/flash-list';
import Plus from 'lucide-react-native/icons/plus';
import type { ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';
import type { GarageItem } from '@/records/posts/garage';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { makeReadable } from '@/ui/colors/shades';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppLink } from '@/ui/kit/AppLink';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { EmptyState } from '@/ui/list/EmptyState';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { pluralPosts } from '../list/seriesSummary';
import {
  CALENDAR_COLORS,
  type CalendarEntry,
  type CalendarFilter,
  type CalendarFilters,
  entryKey,
} from './CalendarEntry';
import type { DayKey } from './calendarDays';
import { dayLabel } from './calendarTexts';
import { EntryRow } from './EntryRow';
import { FilterChip } from './FilterChip';
import type { CalendarList } from './listDays';

type Props = {
  /** Scrolls away with the days. */
  header?: ReactElement | null;
  list: CalendarList;
  /** Posts of these days that the search and the filter above the calendar hide. */
  hiddenAbove: number;
  /**
   * Compared with other day keys by `>=`, so the keys must sort as text in the order of their
   * dates.
   */
  today: DayKey;
  filters: CalendarFilters;
  onToggleFilter: (filter: CalendarFilter) => void;
  onShowAll: () => void;
  onSelectItem: (item: GarageItem) => void;
  onSelectVkPost: (post: QueuedVkPost) => void;
  /**
   * If it is left out, no add button is drawn. It is called without a day from the heading that
   * has none.
   */
  onCreateNew?: (day?: DayKey) => void;
  /** Some posts are missing, so that nothing can be called empty. */
  isPartial: boolean;
};

/**
 * `type` picks the component and also tells the list which views can be reused for each other.
 * `day` is null only in the heading that stands in when there are no days.
 */
type Row =
  | { type: 'day'; key: string; day: DayKey | null; count: number; isFirst: boolean }
  | { type: 'entry'; key: string; entry: CalendarEntry; day?: DayKey }
  | { type: 'pending'; key: string }
  | { type: 'nothing'; key: string };

/**
 * Puts the days first, then the notice, then the posts without a time. Two days with 2 and 1
 * posts, plus one post without a time and only the 'pending' filter on, give 7 rows if nothing is
 * hidden above: day, entry, entry, day, entry, pending, entry.
 */
function toRows({ list, filters, hiddenAbove }: Props): Row[] {
  const { days, floating, counts, hidden } = list;
  const isPendingShown = filters.has('pending');
  // Such a filter has no chip to switch it off.
  const isStuck = [...filters].some((filter) => filter !== 'pending' && counts[filter] === 0);
  // Each day brings its heading and then its entries, in the order given. `isFirst` marks the one
  // heading that carries the chip for posts without a timer.
  const rows: Row[] = days.flatMap(({ day, entries }, index) => [
    { type: 'day', key: day, day, count: entries.length, isFirst: index === 0 } as const,
    ...entries.map((entry) => ({ type: 'entry', key: entryKey(entry), entry, day }) as const),
  ]);
  if (days.length === 0) {
    rows.push({ type: 'day', key: 'no-day', day: null, count: 0, isFirst: true });
  }
  // Posts without a time count as content only while their filter is on. With no days, 3 such
  // posts and the filter off, this is true and the notice is added.
  const isEmpty = days.length === 0 && (!isPendingShown || floating.length === 0);
  // The notice can also follow days that do have posts. If 'ad' is on, no ad is counted and 4
  // posts are hidden, the user needs this row to get out of the filter.
  if (isEmpty || (isStuck && hidden > 0) || hiddenAbove > 0)
    rows.push({ type: 'nothing', key: 'nothing' });
  if (isPendingShown && floating.length > 0) {
    rows.push({ type: 'pending', key: 'pending' });
    for (const item of floating) {
      // The bare id is also what `entryKey` gives for a local entry, so a post keeps its key when
      // it gains or loses its time.
      rows.push({ type: 'entry', key: item.id, entry: { kind: 'local', item } });
    }
  }
  return rows;
}

/** The posts by day, the latest first. */
export function DayList(props: Props) {
  const { list, today, filters, onToggleFilter, onSelectItem, onSelectVkPost, onCreateNew } = props;
  const { bottom } = useScreenInsets();
  // Built anew at each render, so the list depends on the stable row keys to match old rows with
  // new ones.
  const rows = toRows(props);

  const renderRow: ListRenderItem<Row> = ({ item: row }) => {
    switch (row.type) {
      case 'day': {
        const { day } = row;
        return (
          <View style={styles.header}>
            <DayTitle
              text={
                day
                  ? `${dayLabel(day, today)}\u00A0— ${pluralPosts(row.count).replace(' ', '\u00A0')}`
                  : ''
              }
              isToday={day === today}
            />
            <View style={styles.tools}>
              {row.isFirst && list.floating.length > 0 && (
                <FilterChip
                  filter="pending"
                  label={`${list.floating.length} Без таймера`}
                  filters={filters}
                  onToggle={onToggleFilter}
                />
              )}
              {onCreateNew && (!day || day >= today) && (
                <AddButton
                  label={day ? `Новый пост: ${dayLabel(day, today)}` : 'Новый пост'}
                  onPress={() => onCreateNew(day ?? undefined)}
                />
              )}
            </View>
          </View>
        );
      }
      case 'entry': {
        const { entry } = row;
        return (
          <EntryRow
            entry={entry}
            onPress={() =>
              entry.kind === 'vk' ? onSelectVkPost(entry.post) : onSelectItem(entry.item)
            }
          />
        );
      }
      case 'pending':
        return <PendingTitle />;
      // Hidden posts come first and offer a way to show them. If none are known to be hidden but
      // the data is partial, nothing is drawn, since saying that there are no posts could be
      // untrue.
      case 'nothing':
        // The filter that hides these posts may have no chip here, so that this is the only hint of it.
        return list.hidden + props.hiddenAbove > 0 ? (
          <View>
            <EmptyState title="Публикации скрыты фильтром" />
            <AppLink title="Показать все" onPress={props.onShowAll} style={styles.showAll} />
          </View>
        ) : props.isPartial ? null : (
          <EmptyState title="Нет публикаций" />
        );
    }
  };

  return (
    <FlashList
      keyboardShouldPersistTaps="handled"
      data={rows}
      ListHeaderComponent={props.header}
      renderItem={renderRow}
      keyExtractor={(row) => row.key}
      getItemType={(row) => row.type}
      extraData={props}
      // After another choice of days the list starts at the top.
      maintainVisibleContentPosition={{ disabled: true }}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={{ paddingBottom: Spacing.xl + bottom }}
    />
  );
}

/**
 * An empty text gets no header role, so that screen readers do not meet a heading without words.
 * The basis grows with the font scale: at 1.5 it is 150, and the tools move to the next line
 * sooner.
 */
function DayTitle({ text, isToday }: { text: string; isToday: boolean }) {
  return (
    <AppText
      variant="action"
      tone={isToday ? 'accent' : 'text'}
      accessibilityRole={text ? 'header' : undefined}
      numberOfLines={3}
      // The text wraps before the row does, which only large letters bring about.
      style={[styles.title, { flexBasis: 100 * useFontScale() }]}
    >
      {text}
    </AppText>
  );
}

function PendingTitle() {
  // The same yellow as the dot of the filter chip, but here it colors text, so it is first
  // adjusted against the background.
  const { colors } = useAppTheme();
  return (
    <View style={[styles.pending, { borderTopColor: colors.sep }]}>
      <AppText
        variant="action"
        accessibilityRole="header"
        style={{ color: makeReadable(CALENDAR_COLORS.pending, [colors.bg]) }}
      >
        Ожидают размещения
      </AppText>
    </View>
  );
}

/**
 * Shows only an icon, so the label is the button's only name for screen readers.
 */
function AddButton({ label, onPress }: { label: string; onPress: () => void }) {
  const { colors } = useAppTheme();
  return (
    <AppPress
      onPress={onPress}
      accessibilityLabel={label}
      style={[styles.add, { backgroundColor: `${colors.accent}1f` }]}
    >
      <AppIcon icon={Plus} tone="accent" />
    </AppPress>
  );
}

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    columnGap: Spacing.xs,
    minHeight: 48,
    paddingHorizontal: Spacing.lg,
    paddingVertical: Spacing.xs,
  },
  title: { flexGrow: 1 },
  tools: { marginLeft: 'auto', flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
  add: {
    width: 32,
    height: 32,
    borderRadius: Radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
  showAll: { alignSelf: 'center' },
  pending: {
    marginHorizontal: Spacing.lg,
    marginTop: Spacing.md,
    paddingVertical: Spacing.md,
    borderTopWidth: 1,
  },
});
