/*
 * Chooses what to draw for a query. Without data it draws a skeleton or, after a failure, a banner
 * with a retry. Once there is data it stays on screen: a failed refresh only adds a notice above
 * it, and `emptyText` decides between an empty state and the children.
 */
import { isCancel } from 'axios';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { EmptyState, type EmptyText } from '@/ui/list/EmptyState';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { RefreshProblem } from '@/ui/list/RefreshProblem';
import { usePullToRefresh } from '@/ui/list/usePullToRefresh';
import { ListSkeleton } from '@/ui/skeletons/ListSkeleton';
import { Spacing } from '@/ui/tokens';

type Props<T> = {
  query: {
    data: T | undefined;
    error: Error | null;
    isRefetchError: boolean;
    refetch: () => Promise<unknown>;
  };
  /** The empty state; undefined when there is data to draw. */
  emptyText: (data: T) => EmptyText | undefined;
  children: (data: T) => ReactNode;
};

/** A scrolling page for one query, with its loading, error and empty states and pull-to-refresh. */
export function StatsPage<T>({ query, emptyText, children }: Props<T>) {
  const { data, error, isRefetchError, refetch } = query;
  const { bottom } = useScreenInsets();
  const refreshControl = usePullToRefresh(refetch);
  // A cancelled request counts as no problem, so it leads to the skeleton or the data at hand, not
  // to an error text.
  const problem = error && !isCancel(error) ? extractErrorMessage(error) : null;

  // Compared with undefined only, so that a reply such as null or an empty list still reaches
  // `emptyText`.
  if (data === undefined) {
    if (problem === null) return <ListSkeleton />;
    return <ErrorBanner message={problem} onRetry={() => void refetch()} />;
  }
  const empty = emptyText(data);
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
      contentContainerStyle={[styles.content, { paddingBottom: Spacing.xl + bottom }]}
      refreshControl={refreshControl}
    >
      {isRefetchError && problem !== null && (
        <RefreshProblem text={problem} onRetry={() => void refetch()} />
      )}
      {empty ? <EmptyState {...empty} /> : children(data)}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  content: { paddingTop: Spacing.md },
});
