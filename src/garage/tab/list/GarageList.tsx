import { FlashList, type FlashListRef, type ListRenderItem } from '@shopify/flash-list';
import { useRef, useState } from 'react';
import { RefreshControl } from 'react-native';
import type { GarageEnv } from '@/garage/data/scope/garageEnv';
import { useFontScale } from '@/platform/screen/fontScale';
import type { GarageItem } from '@/records/posts/garage';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useListTopOnQueryChange } from '@/ui/list/useListTopOnQueryChange';
import { useAppTheme } from '@/ui/ThemeProvider';
import type { GarageActions } from '../actions/GarageActions';
import { useGarageTabStore, withSectionToggled } from '../garageTabState';
import type { GarageListModel } from './buildGarageList';
import { type GarageListRow, garageGetItemType, garageKeyExtractor } from './GarageListRow';
import { GarageListRowView, GarageRowsProvider, PinnedHeaderProvider } from './GarageListRowView';
import type { GarageSectionId } from './garageSections';
import { useScrollToTarget } from './useScrollToTarget';

type Props = {
  model: GarageListModel;
  items: GarageItem[];
  env: GarageEnv;
  actions: GarageActions;
  searchQuery: string;
  isGroupKnown: boolean;
  resetKey: number;
  refreshing: boolean;
  onRefresh: () => void;
  isLoadingMore: boolean;
  onLoadMore: () => void;
};

/** The room that the selection bar takes below the last row, with letters of the usual size. */
const SELECTION_BAR = 80;

const renderRow: ListRenderItem<GarageListRow> = ({ item, target }) => (
  <GarageListRowView row={item} isPinned={target === 'StickyHeader'} />
);

/** The garage as a list of collapsible sections. */
export function GarageList({ model, items, refreshing, onRefresh, onLoadMore, ...shared }: Props) {
  const { colors, ink } = useAppTheme();
  const { bottom } = useScreenInsets();
  const letters = useFontScale();
  const tab = useGarageTabStore();
  const list = useRef<FlashListRef<GarageListRow>>(null);
  const [isScrolled, setIsScrolled] = useState(false);
  const [pinnedIndex, setPinnedIndex] = useState(-1);
  const community = shared.isGroupKnown ? shared.env.groupId : 'all';
  useListTopOnQueryChange(list, `${community} ${shared.searchQuery}`);
  useScrollToTarget(list, model, items);

  function toggleSection(id: GarageSectionId) {
    returnToHeader(id);
    // Deselects the posts of a collapsed section: nothing hidden may be selected.
    const hidden = new Set(
      model.flatData.flatMap((row) =>
        row.type === 'garage-row' && row.sectionId === id ? row.item.id : [],
      ),
    );
    tab.setState((state) => ({
      ...withSectionToggled(state, id),
      selectedIds: new Set([...state.selectedIds].filter((each) => !hidden.has(each))),
    }));
  }

  /** After collapsing a section from its sticky header, scrolls to that header instead of somewhere below. */
  function returnToHeader(id: GarageSectionId) {
    const index = model.headerIndices.find((at) => {
      const row = model.flatData[at];
      return row?.type === 'section-header' && row.sectionId === id;
    });
    const top = index === undefined ? undefined : list.current?.getLayout(index)?.y;
    const offset = list.current?.getAbsoluteLastScrollOffset() ?? 0;
    if (top !== undefined && top < offset) {
      list.current?.scrollToOffset({ offset: top, animated: false });
    }
  }

  // At the very top no header is sticky.
  const pinnedKey = isScrolled ? (model.flatData[pinnedIndex]?.key ?? null) : null;

  return (
    <GarageRowsProvider value={{ ...shared, onToggleSection: toggleSection }}>
      <PinnedHeaderProvider value={pinnedKey}>
        <FlashList
          ref={list}
          data={model.flatData}
          renderItem={renderRow}
          keyExtractor={garageKeyExtractor}
          getItemType={garageGetItemType}
          stickyHeaderIndices={model.headerIndices}
          onChangeStickyIndex={setPinnedIndex}
          // When posts come in above, the visible ones stay in place; at the top the new ones should show.
          maintainVisibleContentPosition={{ disabled: !isScrolled }}
          onScroll={({ nativeEvent }) => setIsScrolled(nativeEvent.contentOffset.y > 0)}
          // At the top FlashList renders twice this distance ahead.
          drawDistance={isScrolled ? 500 : 250}
          showsVerticalScrollIndicator={false}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={{ paddingBottom: SELECTION_BAR * letters + bottom }}
          onEndReached={onLoadMore}
          onEndReachedThreshold={0.5}
          refreshControl={
            <RefreshControl
              refreshing={refreshing}
              onRefresh={onRefresh}
              colors={[ink.accent]}
              tintColor={ink.accent}
              progressBackgroundColor={colors.g1}
            />
          }
        />
      </PinnedHeaderProvider>
    </GarageRowsProvider>
  );
}
