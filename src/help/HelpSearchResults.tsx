import { ScrollView, StyleSheet, Text } from 'react-native';
import type { HelpPages } from '@/help/helpPages';
import { highlightColor } from '@/help/markdown/markdownStyles';
import { searchPages } from '@/help/searchPages';
import { splitByOccurrences } from '@/text/splitByOccurrences';
import { HELP_TABS, type HelpPageKey } from '@/ui/help/helpTabs';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText, textStyles } from '@/ui/kit/AppText';
import { RefreshProblem } from '@/ui/list/RefreshProblem';
import { ListSkeleton } from '@/ui/skeletons/ListSkeleton';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = {
  pages: HelpPages;
  areAllSettled: boolean;
  /** Loads the missing pages. */
  onRetry: () => void;
  query: string;
  onOpen: (key: HelpPageKey) => void;
};

export function HelpSearchResults({ pages, areAllSettled, onRetry, query, onOpen }: Props) {
  const { colors } = useAppTheme();
  const results = searchPages(pages, query);
  const isPartial = HELP_TABS.some(({ key }) => pages[key] === undefined);
  return (
    <ScrollView
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={styles.list}
    >
      {results.map(({ key, label, snippet }) => (
        <AppPress
          key={key}
          onPress={() => onOpen(key)}
          style={[styles.card, { backgroundColor: colors.g1 }]}
        >
          <AppText variant="row" weight="semibold">
            {label}
          </AppText>
          <HighlightedText text={snippet} term={query.trim()} />
        </AppPress>
      ))}
      {isPartial && !areAllSettled && <ListSkeleton />}
      {isPartial && areAllSettled && (
        <RefreshProblem text="Загрузилась не вся справка" onRetry={onRetry} />
      )}
      {results.length === 0 && !isPartial && (
        <AppText weight="medium" tone="sub" centred style={styles.nothing}>
          Ничего не найдено
        </AppText>
      )}
    </ScrollView>
  );
}

/** The place in a page where the term was found. */
function HighlightedText({ text, term }: { text: string; term: string }) {
  const { colors, ink } = useAppTheme();
  const found = { color: ink.text, backgroundColor: highlightColor(colors) };
  return (
    <Text style={[textStyles.note, styles.snippet, { color: ink.sub }]}>
      {splitByOccurrences(text, term).map((part) =>
        part.found ? (
          <Text key={part.start} style={found}>
            {part.text}
          </Text>
        ) : (
          part.text
        ),
      )}
    </Text>
  );
}

const styles = StyleSheet.create({
  list: { paddingHorizontal: Spacing.lg, paddingBottom: Spacing.xxxl, gap: Spacing.sm },
  card: { padding: Spacing.lg, borderRadius: Radius.card, gap: Spacing.xs },
  snippet: { lineHeight: 18 },
  nothing: { paddingTop: Spacing.xxxl },
});
