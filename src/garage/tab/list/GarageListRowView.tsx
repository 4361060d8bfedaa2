/*
 * Turns each row of the garage list into its component. `GarageListRowView` picks the component by
 * the row's type, and the components take what all rows have in common from a context instead of
 * props. What changes through the user's own taps, such as the selection and the collapsed
 * sections, is read from the tab store. A second context tells headers which of them is sticky, so
 * that a header and its sticky copy are not shown together.
 */
import { createContext, use } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { GarageEnv } from '@/garage/data/scope/garageEnv';
import type { GarageItem } from '@/records/posts/garage';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { EmptyState } from '@/ui/list/EmptyState';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import type { GarageActions } from '../actions/GarageActions';
import { getCollapsedSections, toggled, useGarageTab, useGarageTabStore } from '../garageTabState';
import { GarageRow } from '../rows/GarageRow';
import { SectionHeader } from '../rows/SectionHeader';
import { SeriesRow } from '../rows/SeriesRow';
import { VkPostRow } from '../rows/VkPostRow';
import type { GarageListRow, SectionHeaderRow } from './GarageListRow';
import type { GarageSectionId } from './garageSections';

/** What all rows share. It is stable while scrolling, so that rows don't render again. */
type GarageRowsValue = {
  env: GarageEnv;
  actions: GarageActions;
  searchQuery: string;
  /** All posts belong to the community that the header names. */
  isGroupKnown: boolean;
  resetKey: number;
  /**
   * Read only by the `load-more` row, which stays in the list whether or not a page is on its way.
   */
  isLoadingMore: boolean;
  /**
   * Collapsing goes through the list rather than straight to the store, because the list also has
   * to scroll back to the header and deselect the hidden posts.
   */
  onToggleSection: (id: GarageSectionId) => void;
};

/**
 * Null marks a missing provider, which `useRows` turns into an error.
 */
const GarageRowsContext = createContext<GarageRowsValue | null>(null);
export const GarageRowsProvider = GarageRowsContext.Provider;

/** The key of the header that is sticky now, if any. */
const PinnedHeaderContext = createContext<string | null>(null);
/**
 * Kept apart from the shared value: only `HeaderRow` reads it, so a new sticky header doesn't have
 * to pass through the context that every post row uses.
 */
export const PinnedHeaderProvider = PinnedHeaderContext.Provider;

/**
 * Fails at once when a row is rendered outside `GarageRowsProvider`, so the components below can
 * use the value without checking it.
 */
function useRows(): GarageRowsValue {
  const rows = use(GarageRowsContext);
  if (!rows) throw new Error('Outside the garage list');
  return rows;
}

/** Renders one row. `isPinned`: as the sticky copy of a header. */
export function GarageListRowView({ row, isPinned }: { row: GarageListRow; isPinned: boolean }) {
  // There is no default: a type added to `GarageListRow` needs its own case here, or its rows draw
  // nothing.
  switch (row.type) {
    case 'section-header':
      return <HeaderRow row={row} isPinned={isPinned} />;
    case 'garage-row':
      return <ItemRow item={row.item} sectionId={row.sectionId} />;
    case 'series-row':
      return <ItemSeriesRow row={row} />;
    case 'vk-row':
      return <VkRow post={row.post} isSuggested={row.sectionId === 'suggested'} />;
    case 'section-footer':
      return <SectionFooter items={row.items} />;
    case 'empty-state':
      return <EmptyRow row={row} />;
    case 'load-more':
      return <LoadMoreRow />;
  }
}

function HeaderRow({ row, isPinned }: { row: SectionHeaderRow; isPinned: boolean }) {
  const { onToggleSection } = useRows();
  const { title, count, isPartial, dotColor, accentBadge, highlightBg, sectionId } = row;
  // Read from the store and not from the row, which carries no such field.
  const collapsed = useGarageTab((tab) => getCollapsedSections(tab).has(sectionId));
  // True for both the header in the list and its sticky copy, as they share one row and one key.
  const isCovered = use(PinnedHeaderContext) === row.key;
  // While this header is sticky, the copy is drawn and the one in the list is told to hide.
  // Otherwise the copy draws nothing and the one in the list shows. At the very top the sticky key
  // is null, so every copy is empty.
  if (isPinned && !isCovered) return null;
  // A plus marks a count that may still grow: 20 posts with more pages to load read "20+".
  return (
    <SectionHeader
      isHidden={isCovered && !isPinned}
      title={title}
      count={isPartial ? `${count}+` : count}
      dotColor={dotColor}
      collapsed={collapsed}
      accentBadge={accentBadge}
      highlightBg={highlightBg}
      onToggle={() => onToggleSection(sectionId)}
    />
  );
}

/** What the heading of a section says of the posts below it. */
const STATUSES: Partial<Record<GarageSectionId, GarageItem['status']>> = {
  failed: 'failed',
  warned: 'sent',
  pending: 'pending',
  timer: 'scheduled',
  sent: 'sent',
};

/**
 * `knownStatus` comes from the section and not from the post: a `queued` post under the timer
 * heading is still passed `scheduled`. A section without an entry in `STATUSES` passes undefined.
 */
function ItemRow({ item, sectionId }: { item: GarageItem; sectionId: GarageSectionId }) {
  const { env, actions, searchQuery, isGroupKnown, resetKey } = useRows();
  // Three states: undefined while nothing is selected, otherwise whether this post is. With only
  // post `a` selected, `a` gets true and the others false; deselecting it brings all of them back
  // to undefined.
  const selected = useGarageTab(({ selectedIds }) =>
    selectedIds.size > 0 ? selectedIds.has(item.id) : undefined,
  );
  return (
    <GarageRow
      item={item}
      env={env}
      actions={actions}
      isGroupKnown={isGroupKnown}
      knownStatus={STATUSES[sectionId]}
      selected={selected}
      onLongPress={actions.onLongPress}
      onToggleSelect={actions.onToggleSelect}
      resetKey={resetKey}
      searchQuery={searchQuery}
    />
  );
}

/**
 * The intersection narrows the union to its series variant. `expanded` arrives with the row, while
 * a tap changes `expandedSeries` in the store, so the row opens only once the list has been built
 * again from that set.
 */
function ItemSeriesRow({ row }: { row: GarageListRow & { type: 'series-row' } }) {
  const { rootId, items, expanded } = row;
  const { env, isGroupKnown } = useRows();
  const tab = useGarageTabStore();
  // A series only needs to know that a selection is going on, not which posts are in it.
  const selectMode = useGarageTab(({ selectedIds }) => selectedIds.size > 0);
  return (
    <SeriesRow
      rootId={rootId}
      items={items}
      env={env}
      isGroupKnown={isGroupKnown}
      expanded={expanded}
      selectMode={selectMode}
      onToggle={(root) =>
        tab.setState(({ expandedSeries }) => ({ expandedSeries: toggled(expandedSeries, root) }))
      }
    />
  );
}

/**
 * The section decides which handlers a post gets. A suggested one can be approved or rejected, and
 * has neither press nor delete. One from the timer opens for editing when pressed. The edit button
 * depends on `canManageVkQueues` in both, and so does delete in the timer.
 */
function VkRow({ post, isSuggested }: { post: QueuedVkPost; isSuggested: boolean }) {
  const { env, actions, searchQuery, isGroupKnown } = useRows();
  return (
    <VkPostRow
      post={post}
      searchQuery={searchQuery}
      isGroupKnown={isGroupKnown}
      isKindKnown={isSuggested}
      onOpenImage={actions.onOpenImage}
      onOpenRef={actions.onOpenRef}
      onPress={isSuggested ? undefined : actions.onEditVkPost}
      onEdit={env.canManageVkQueues ? actions.onEditVkPost : undefined}
      onDelete={env.canManageVkQueues && !isSuggested ? actions.onDeleteVkPost : undefined}
      onApprove={isSuggested ? actions.onApproveVkPost : undefined}
      onReject={isSuggested ? actions.onRejectVkPost : undefined}
    />
  );
}

/**
 * `items` holds what may be deleted, which can be fewer than the section shows: a team member may
 * see posts of others there. The number on the button therefore counts these items and can differ
 * from the one in the header.
 */
function SectionFooter({ items }: { items: GarageItem[] }) {
  const { colors } = useAppTheme();
  const { actions } = useRows();
  return (
    <AppPress
      onPress={() => actions.onDeleteAll(items)}
      style={[styles.deleteAll, { backgroundColor: colors.g1 }]}
    >
      <AppText variant="chip" tone="err">{`Удалить все (${items.length})`}</AppText>
    </AppPress>
  );
}

function EmptyRow({ row }: { row: GarageListRow & { type: 'empty-state' } }) {
  const { actions } = useRows();
  // Wrapped in a function so that the press event isn't handed to `onCreate` as an argument.
  const write = { title: 'Написать пост', onPress: () => actions.onCreate() };
  return (
    <EmptyState
      title={row.title}
      subtitle={row.subtitle}
      action={row.asksForPost ? write : undefined}
    />
  );
}

/** No spinner while nothing loads: a failed page isn't retried before the list is refetched. */
function LoadMoreRow() {
  const { ink } = useAppTheme();
  const { isLoadingMore } = useRows();
  return (
    <View style={styles.more}>
      {isLoadingMore && <ActivityIndicator size="small" color={ink.accent} />}
    </View>
  );
}

/**
 * `more` has the same height with and without the spinner, so rows don't jump when loading starts
 * or ends.
 */
const styles = StyleSheet.create({
  deleteAll: {
    minHeight: 44,
    marginHorizontal: Spacing.lg,
    marginBottom: Spacing.lg,
    borderRadius: Radius.card,
    alignItems: 'center',
    justifyContent: 'center',
  },
  more: { height: 20 + 2 * Spacing.lg, alignItems: 'center', justifyContent: 'center' },
});
