import { FlashList, type FlashListProps, type FlashListRef } from '@shopify/flash-list';
import { isCancel } from 'axios';
import { type ReactElement, type Ref, useImperativeHandle, useRef, useState } from 'react';
import { RefreshControl, StyleSheet, View } from 'react-native';
import type { AnimatedRef } from 'react-native-reanimated';
import { tellRateLimitPause } from '@/core/api/rateLimit';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { AppText } from '@/ui/kit/AppText';
import { EmptyState } from '@/ui/list/EmptyState';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { ListSkeleton } from '@/ui/skeletons/ListSkeleton';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { RefreshProblem } from './RefreshProblem';
import { useListTopOnQueryChange } from './useListTopOnQueryChange';

/** What a list reads of its query: any query of the cache fits, a paged one loads on at the end. */
export type ListQuery = {
  data: unknown;
  error: Error | null;
  isRefetchError: boolean;
  refetch: () => Promise<unknown>;
  hasNextPage?: boolean;
  isFetchingNextPage?: boolean;
  isFetchNextPageError?: boolean;
  fetchNextPage?: (options: { cancelRefetch: boolean }) => Promise<unknown>;
};

export type ListHandle = {
  scrollToTop: () => void;
  /** Without a movement, to so many points below the list's beginning. */
  showFrom: (offset: number) => void;
};

type Props<T> = Pick<
  FlashListProps<T>,
  'renderItem' | 'keyExtractor' | 'getItemType' | 'extraData'
> & {
  ref?: Ref<ListHandle>;
  query: ListQuery;
  /** What is shown of the query's data, in order. */
  items: readonly T[];
  /** Shown when the query has told that there is nothing; none while something else still loads. */
  empty: { title: string; subtitle?: string } | null;
  header?: ReactElement | null;
  /** Below the rows, while no page is on its way there. */
  footer?: ReactElement | null;
  /** The header does not come from the query: it shows while that loads, and when it fails. */
  hasOwnHeader?: boolean;
  /** What the items are chosen and ordered by: when it changes, the list begins at its top. */
  order?: string;
  /** Gets the list's own scroll view, for what moves with it on the display's thread. */
  scrollView?: AnimatedRef;
  /** How much of its beginning lies under something else, where the spinner of a refresh would be hidden. */
  coveredTop?: number;
  /** Loads more than the query when the list is pulled. */
  onRefresh?: () => Promise<unknown>;
};

/**
 * A screen's list with its four faces: a skeleton, the failure with a retry, the empty text, the rows.
 * What is loaded stays when a refresh or a next page fails, which is told beside it.
 *
 *     <QueryList query={notes} items={notes.data ?? []} empty={{ title: 'Заметок пока нет' }} … />
 */
export function QueryList<T>({
  ref,
  query,
  items,
  empty,
  header,
  footer = null,
  hasOwnHeader = false,
  order = '',
  scrollView,
  coveredTop = 0,
  onRefresh,
  ...rows
}: Props<T>) {
  const { colors, ink } = useAppTheme();
  const list = useRef<FlashListRef<T>>(null);
  const [isPulled, setIsPulled] = useState(false);
  const [isScrolled, setIsScrolled] = useState(false);
  const [shownOrder, setShownOrder] = useState(order);
  if (shownOrder !== order) {
    setShownOrder(order);
    // Or the list would follow the row that was at the top to its new place.
    setIsScrolled(false);
  }
  useListTopOnQueryChange(list, order);
  useImperativeHandle(ref, () => ({
    scrollToTop: () => list.current?.scrollToOffset({ offset: 0, animated: true }),
    showFrom: (offset) => list.current?.scrollToOffset({ offset, animated: false }),
  }));

  const problem = query.error && !isCancel(query.error) ? extractErrorMessage(query.error) : null;
  const isMissing = query.data === undefined;
  const instead =
    problem === null ? (
      <ListSkeleton />
    ) : (
      <ErrorBanner message={problem} onRetry={() => void query.refetch()} />
    );
  if (isMissing && !hasOwnHeader) return instead;

  const refresh = onRefresh ?? query.refetch;
  const loadMore = () => void query.fetchNextPage?.({ cancelRefetch: false });
  return (
    <View style={styles.fill}>
      {query.isRefetchError && problem !== null && (
        <RefreshProblem text={problem} onRetry={() => void refresh()} />
      )}
      <FlashList
        {...rows}
        ref={(next) => {
          list.current = next;
          if (next) scrollView?.(next.getNativeScrollRef() as never);
        }}
        data={items}
        ListHeaderComponent={header}
        ListEmptyComponent={isMissing ? instead : empty && <EmptyState {...empty} />}
        ListFooterComponent={
          query.isFetchingNextPage ? (
            <AppText variant="note" tone="sub" style={styles.footer}>
              Загрузка...
            </AppText>
          ) : query.isFetchNextPageError && problem !== null ? (
            <RefreshProblem text={problem} onRetry={loadMore} />
          ) : (
            footer
          )
        }
        // Who reads further down keeps his place when rows come in above; at the top they are to be seen.
        maintainVisibleContentPosition={{ disabled: !isScrolled }}
        onScroll={({ nativeEvent }) => setIsScrolled(nativeEvent.contentOffset.y > 0)}
        // At the top the list draws twice this distance ahead.
        drawDistance={isScrolled ? 500 : 250}
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.content}
        onEndReached={() => {
          // With most rows filtered away the list is always near its end: after a failure the user goes on.
          if (query.hasNextPage && !query.isFetchingNextPage && !query.isFetchNextPageError) {
            loadMore();
          }
        }}
        onEndReachedThreshold={0.5}
        refreshControl={
          <RefreshControl
            refreshing={isPulled}
            progressViewOffset={coveredTop}
            onRefresh={() => {
              setIsPulled(true);
              tellRateLimitPause();
              void refresh().finally(() => setIsPulled(false));
            }}
            colors={[ink.accent]}
            tintColor={ink.accent}
            progressBackgroundColor={colors.g1}
          />
        }
      />
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { paddingTop: Spacing.xs, paddingBottom: Spacing.xl },
  footer: { textAlign: 'center', paddingVertical: Spacing.md },
});
