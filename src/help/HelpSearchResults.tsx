import { Pressable, ScrollView, StyleSheet, Text } from 'react-native';
import type { HelpPages } from '@/help/helpPages';
import { HighlightedText } from '@/help/markdown/HighlightedText';
import { highlightColor } from '@/help/markdown/markdownStyles';
import { searchPages } from '@/help/searchPages';
import type { HelpPageKey } from '@/ui/help/helpTabs';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, FontSize, Radius, Spacing } from '@/ui/tokens';

type Props = { pages: HelpPages; query: string; onOpen: (key: HelpPageKey) => void };

export function HelpSearchResults({ pages, query, onOpen }: Props) {
  const { colors } = useAppTheme();
  const results = searchPages(pages, query);
  return (
    <ScrollView
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={styles.list}
    >
      {results.map(({ key, label, snippet }) => (
        <Pressable
          key={key}
          onPress={() => onOpen(key)}
          accessibilityRole="button"
          style={({ pressed }) => [
            styles.card,
            { backgroundColor: colors.g1 },
            pressed && styles.pressed,
          ]}
        >
          <Text style={[styles.label, { color: colors.accent }]}>{label}</Text>
          <HighlightedText
            text={snippet}
            term={query.trim()}
            baseStyle={[styles.snippet, { color: colors.sub }]}
            highlightBg={highlightColor(colors)}
          />
        </Pressable>
      ))}
      {results.length === 0 && (
        <Text style={[styles.nothing, { color: colors.sub }]}>Ничего не найдено</Text>
      )}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  list: { paddingHorizontal: Spacing.lg, paddingBottom: Spacing.xxxl, gap: Spacing.sm },
  card: { padding: Spacing.lg, borderRadius: Radius.card, gap: Spacing.xs },
  pressed: { opacity: 0.7 },
  label: { fontFamily: FontFamily.semibold, fontSize: FontSize.lg },
  snippet: { fontSize: FontSize.sm, lineHeight: 18 },
  nothing: {
    paddingTop: Spacing.xxxl,
    textAlign: 'center',
    fontFamily: FontFamily.medium,
    fontSize: FontSize.body,
  },
});
