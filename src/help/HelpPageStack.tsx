import { useDeferredValue } from 'react';
import { StyleSheet, View } from 'react-native';
import { HelpPageView } from '@/help/HelpPageView';
import type { HelpPages } from '@/help/helpPages';
import { PageSkeleton } from '@/help/PageSkeleton';
import { HELP_TABS, type HelpPageKey } from '@/ui/help/helpTabs';
import { ErrorBanner } from '@/ui/list/ErrorBanner';

type Props = {
  pages: HelpPages;
  areAllSettled: boolean;
  onRetry: () => void;
  active: HelpPageKey;
  visited: HelpPageKey[];
  anchor?: string;
  term: string;
};

/** Pages once visited stay drawn but hidden, so that coming back is instant and finds its place. */
export function HelpPageStack({
  pages,
  areAllSettled,
  onRetry,
  active,
  visited,
  anchor,
  term,
}: Props) {
  // Long texts are drawn only after the screen itself has appeared.
  const isReady = useDeferredValue(true, false);
  if (!isReady) return <PageSkeleton />;

  return HELP_TABS.filter(({ key }) => visited.includes(key)).map(({ key }) => {
    const isActive = key === active;
    const source = pages[key];
    const marks = isActive ? { anchor, term } : {};
    return (
      <View key={key} style={isActive ? styles.shown : styles.hidden}>
        {source ? (
          // Drawn anew, from its top, whenever its marks change.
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

const styles = StyleSheet.create({
  shown: { flex: 1 },
  hidden: { display: 'none' },
});
