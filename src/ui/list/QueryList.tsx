import { FlashList, type FlashListProps, type FlashListRef } from '@shopify/flash-list';
import {
  type ReactElement,
  type Ref,
  type RefObject,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import { StyleSheet, View } from 'react-native';
import type { AnimatedRef } from 'react-native-reanimated';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { EmptyState, type EmptyText } from '@/ui/list/EmptyState';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { ListSkeleton } from '@/ui/skeletons/ListSkeleton';
import { Spacing } from '@/ui/tokens';
import { RefreshProblem } from './RefreshProblem';
import { useListTopOnQueryChange } from './useListTopOnQueryChange';
import { type ListQuery, useNextPage } from './useNextPage';
import { usePullToRefresh } from './usePullToRefresh';
import { useQueryProblem } from './useQueryProblem';

export type ListHandle = {
  scrollToTop: () => void;
  /** Scrolls to an offset without an animation. */
  showFrom: (offset: number) => void;
};

type Props<T> = Pick<
  FlashListProps<T>,
  'renderItem' | 'keyExtractor' | 'getItemType' | 'extraData'
> & {
  ref?: Ref<ListHandle>;
  query: ListQuery;
  /** The rows, made from the query's data. */
  items: readonly T[];
  /** Shown when no items are left and no page is missing; null while something else is still loading. */
  empty: EmptyText | null;
  /** Begins the message when nothing could be loaded, such as "Журнал не загрузился." */
  failed?: string;
  /** Where the user can mend why it couldn't be loaded, if there is such a place. */
  findRemedy?: (error: Error) => EmptyText['action'];
  header?: ReactElement | null;
  /** Shown below the rows, except while the next page is loading. */
  footer?: ReactElement | null;
  /** Shows the header also while the query is loading or has failed, because it doesn't depend on its data. */
  hasOwnHeader?: boolean;
  /** The filter and sorting of the items: when it changes, the list scrolls to its top. */
  order?: string;
  /** Holds the scroll offset, so that a list which is mounted again starts where it was. */
  placeRef?: RefObject<number>;
  /** A ref to the list's scroll view, for animations that follow the scrolling on the UI thread. */
  scrollView?: AnimatedRef;
  /** The height of what covers the list's top, such as a header: the refresh spinner appears below it. */
  coveredTop?: number;
  /** The next page is loaded by a button below the rows, not by itself. */
  hasMoreButton?: boolean;
  /** Replaces the refetch on pull-to-refresh, for screens that have to reload more than the query. */
  onRefresh?: () => Promise<unknown>;
};

/**
 * The list of a screen in its four states: a skeleton, an error with a retry, an empty state, or the rows. When only a
 * refetch or the next page fails, the loaded rows stay and the error is shown beside them.
 *
 *     <QueryList query={notes} items={notes.data ?? []} empty={{ title: 'Заметок пока нет' }} … />
 */
export function QueryList<T>({
  ref,
  query,
  items,
  empty,
  failed = '',
  findRemedy,
  header,
  footer = null,
  hasOwnHeader = false,
  order = '',
  placeRef,
  scrollView,
  coveredTop = 0,
  hasMoreButton = false,
  onRefresh,
  ...rows
}: Props<T>) {
  const { bottom } = useScreenInsets();
  const list = useRef<FlashListRef<T>>(null);
  const [isScrolled, setIsScrolled] = useState(false);
  const [shownOrder, setShownOrder] = useState(order);
  const [shownCount, setShownCount] = useState(items.length);
  const [restarts, setRestarts] = useState(0);
  if (shownCount !== items.length) {
    setShownCount(items.length);
    // A long list that has aged begins again with its first page, and the old position would be that page's end.
    if (items.length < shownCount / 2) {
      setRestarts(restarts + 1);
      setIsScrolled(false);
    }
  }
  if (shownOrder !== order) {
    setShownOrder(order);
    // Otherwise the list would follow the row that was at the top to its new position.
    setIsScrolled(false);
  }
  useListTopOnQueryChange(list, `${restarts} ${order}`);
  const refresh = onRefresh ?? query.refetch;
  const refreshControl = usePullToRefresh(refresh, coveredTop);
  useImperativeHandle(ref, () => ({
    scrollToTop: () => list.current?.scrollToOffset({ offset: 0, animated: true }),
    showFrom: (offset) => list.current?.scrollToOffset({ offset, animated: false }),
  }));

  const { cause, problem, retry } = useQueryProblem(query);
  const remedy = cause ? findRemedy?.(cause) : undefined;
  const isMissing = query.data === undefined;
  const instead =
    problem === null ? (
      <ListSkeleton />
    ) : (
      <ErrorBanner message={`${failed} ${problem}`.trim()} onRetry={retry} action={remedy} />
    );
  const { canLoadMore, loadMore } = useNextPage(query, items.length);
  if (isMissing && !hasOwnHeader) return instead;

  return (
    <View style={styles.fill}>
      {query.isRefetchError && problem !== null && (
        <RefreshProblem text={problem} onRetry={() => void refresh()} action={remedy} />
      )}
      <FlashList
        {...rows}
        ref={(next) => {
          list.current = next;
          if (next) scrollView?.(next.getNativeScrollRef() as never);
        }}
        data={items}
        ListHeaderComponent={header}
        ListEmptyComponent={
          isMissing ? (
            instead
          ) : query.hasNextPage ? (
            query.isFetchNextPageError ? null : (
              <ListSkeleton />
            )
          ) : (
            empty && <EmptyState {...empty} />
          )
        }
        ListFooterComponent={
          hasMoreButton && query.hasNextPage && !query.isFetchNextPageError ? (
            <View style={styles.more}>
              <AppButton
                title="Показать ещё"
                variant="secondary"
                loading={query.isFetchingNextPage}
                onPress={loadMore}
              />
            </View>
          ) : query.isFetchingNextPage ? (
            <AppText variant="note" tone="sub" style={styles.footer}>
              Загрузка...
            </AppText>
          ) : query.isFetchNextPageError && problem !== null ? (
            <RefreshProblem text={`Не удалось загрузить дальше. ${problem}`} onRetry={loadMore} />
          ) : (
            footer
          )
        }
        // New rows above don't move the visible ones, except at the top, where the user should see them.
        maintainVisibleContentPosition={{ disabled: !isScrolled }}
        onLoad={() => {
          const offset = placeRef?.current;
          if (offset) list.current?.scrollToOffset({ offset, animated: false });
        }}
        onScroll={({ nativeEvent }) => {
          const { y } = nativeEvent.contentOffset;
          setIsScrolled(y > 0);
          if (placeRef) placeRef.current = y;
        }}
        // At the top FlashList renders twice this distance ahead.
        drawDistance={isScrolled ? 500 : 250}
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.content, { paddingBottom: Spacing.xl + bottom }]}
        onEndReached={() => {
          if (canLoadMore && !hasMoreButton) loadMore();
        }}
        onEndReachedThreshold={0.5}
        refreshControl={refreshControl}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { paddingTop: Spacing.xs },
  more: { marginHorizontal: Spacing.lg, marginTop: Spacing.md },
  footer: { textAlign: 'center', paddingVertical: Spacing.md },
});
