import { useDeferredValue } from 'react';
import { StyleSheet, View } from 'react-native';
import { HelpPageView } from '@/help/HelpPageView';
import type { HelpPages } from '@/help/helpPages';
import { HELP_TABS, type HelpPageKey } from '@/ui/help/helpTabs';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { Skeleton } from '@/ui/skeletons/Skeleton';
import { SkeletonFrame } from '@/ui/skeletons/SkeletonFrame';
import { Spacing } from '@/ui/tokens';

type Props = {
  pages: HelpPages;
  areAllSettled: boolean;
  onRetry: () => void;
  active: HelpPageKey;
  visited: HelpPageKey[];
  anchor?: string;
  term: string;
};

/** Visited pages stay mounted but hidden, so that returning to one is instant and keeps its scroll position. */
export function HelpPageStack({
  pages,
  areAllSettled,
  onRetry,
  active,
  visited,
  anchor,
  term,
}: Props) {
  // Long texts are rendered only after the screen itself has appeared.
  const isReady = useDeferredValue(true, false);
  if (!isReady) return <PageSkeleton />;

  return HELP_TABS.filter(({ key }) => visited.includes(key)).map(({ key }) => {
    const isActive = key === active;
    const source = pages[key];
    const marks = isActive ? { anchor, term } : {};
    return (
      <View key={key} style={isActive ? styles.shown : styles.hidden}>
        {source ? (
          // A new key remounts the page, scrolled to its top, when there is something else to highlight.
          <HelpPageView
            key={`${marks.term ?? ''}:${Boolean(marks.anchor)}`}
            source={source}
            {...marks}
          />
        ) : areAllSettled ? (
          <ErrorBanner message="Не удалось загрузить" onRetry={onRetry} />
        ) : (
          <PageSkeleton />
        )}
      </View>
    );
  });
}

function PageSkeleton() {
  return (
    <SkeletonFrame>
      <View style={styles.lines}>
        <Skeleton width="60%" height={24} />
        <Skeleton />
        <Skeleton />
        <Skeleton width="80%" />
        <Skeleton />
        <Skeleton width="40%" height={20} />
        <Skeleton />
      </View>
    </SkeletonFrame>
  );
}

const styles = StyleSheet.create({
  shown: { flex: 1 },
  hidden: { display: 'none' },
  lines: { gap: Spacing.md, paddingTop: Spacing.xs },
});
