import { FlashList, type FlashListProps, type FlashListRef } from '@shopify/flash-list';
import { type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useStableCallbacks } from '@/core/useStableCallbacks';
import { EmptyState, type EmptyText } from '@/ui/list/EmptyState';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { RefreshProblem } from '@/ui/list/RefreshProblem';
import { type ListQuery, useNextPage } from '@/ui/list/useNextPage';
import { useQueryProblem } from '@/ui/list/useQueryProblem';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';

export type ChatListHandle = { scrollToNewest: () => void };

type Props<T> = Pick<
  FlashListProps<T>,
  'renderItem' | 'keyExtractor' | 'getItemType' | 'extraData'
> & {
  ref?: Ref<ChatListHandle>;
  query: ListQuery;
  /** The newest first. */
  items: readonly T[];
  empty: { title: string; subtitle?: string };
  /** Where the user can mend why it couldn't be loaded, if there is such a place. */
  findRemedy?: (error: Error) => EmptyText['action'];
  /** Called with the visible items whenever they change. */
  onInView?: (items: T[]) => void;
};

// A message counts as visible when half of it is. A constant, because FlashList doesn't let this setting change.
const IN_VIEW = { viewAreaCoveragePercentThreshold: 50 };
/** Within this distance the list counts as scrolled to its newest message. */
const AT_END = 40;

/**
 * The messages of a chat, the newest at the bottom. There the list follows new messages; further up it keeps
 * its position.
 */
export function ChatList<T>({
  ref,
  query,
  items,
  empty,
  findRemedy,
  onInView,
  keyExtractor,
  ...rows
}: Props<T>) {
  const { ink } = useAppTheme();
  const list = useRef<FlashListRef<T>>(null);
  const [isScrolled, setIsScrolled] = useState(false);
  useImperativeHandle(ref, () => ({
    scrollToNewest() {
      // Otherwise the list would keep its position when the next message arrives.
      setIsScrolled(false);
      list.current?.scrollToOffset({ offset: 0, animated: false });
    },
  }));
  const steady = useStableCallbacks({
    onViewableItemsChanged: ({ viewableItems }: { viewableItems: { item: T }[] }) =>
      onInView?.(viewableItems.map(({ item }) => item)),
  });
  const newest = items[0] && keyExtractor?.(items[0], 0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the list compares places, and a new message takes the place of another.
  useEffect(() => list.current?.recomputeViewableItems(), [newest]);

  const { cause, problem, retry } = useQueryProblem(query);
  const remedy = cause ? findRemedy?.(cause) : undefined;
  const { canLoadMore, loadMore } = useNextPage(query, items.length);
  const spinner = (
    <ActivityIndicator accessibilityLabel="Загрузка" color={ink.accent} style={styles.fill} />
  );
  if (query.data === undefined) {
    return problem === null ? (
      spinner
    ) : (
      <ErrorBanner message={problem} onRetry={retry} action={remedy} />
    );
  }
  return (
    <View style={styles.fill}>
      {query.isRefetchError && problem !== null && (
        <RefreshProblem text={problem} onRetry={() => void query.refetch()} action={remedy} />
      )}
      {items.length === 0 && query.isFetchNextPageError ? (
        <RefreshProblem text={problem ?? ''} onRetry={loadMore} />
      ) : items.length === 0 && query.hasNextPage ? (
        spinner
      ) : items.length === 0 ? (
        <EmptyState {...empty} />
      ) : (
        <FlashList
          {...rows}
          ref={list}
          inverted
          data={items}
          keyExtractor={keyExtractor}
          maintainVisibleContentPosition={{ disabled: !isScrolled }}
          onScroll={({ nativeEvent }) => setIsScrolled(nativeEvent.contentOffset.y > AT_END)}
          onViewableItemsChanged={steady.onViewableItemsChanged}
          viewabilityConfig={IN_VIEW}
          showsVerticalScrollIndicator={false}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={styles.content}
          ListFooterComponent={
            query.isFetchingNextPage ? (
              <ActivityIndicator
                accessibilityLabel="Загрузка"
                color={ink.accent}
                style={styles.more}
              />
            ) : query.isFetchNextPageError && problem !== null ? (
              <RefreshProblem text={problem} onRetry={loadMore} />
            ) : null
          }
          onEndReached={() => {
            if (canLoadMore) loadMore();
          }}
          onEndReachedThreshold={0.3}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { paddingVertical: Spacing.sm },
  more: { paddingVertical: Spacing.md },
});
