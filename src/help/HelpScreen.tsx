import Search from 'lucide-react-native/icons/search';
import X from 'lucide-react-native/icons/x';
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { HelpChips } from '@/help/HelpChips';
import { HelpPageStack } from '@/help/HelpPageStack';
import { HelpSearchResults } from '@/help/HelpSearchResults';
import { onHardwareBack } from '@/platform/screen/hardwareBack';
import { type HelpPageKey, resolveInitialTab } from '@/ui/help/helpTabs';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { SearchField } from '@/ui/kit/SearchField';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { useHelpPages } from './helpPages';

type Props = { page?: string; anchor?: string; onBack: () => void };

export function HelpScreen({ page, anchor, onBack }: Props) {
  const { colors } = useAppTheme();
  const firstPage = resolveInitialTab(page);
  const { pages, areAllSettled, retry } = useHelpPages(firstPage);
  const help = useHelpScreen({ firstPage, anchor, onBack });

  return (
    <View style={styles.screen}>
      <ScreenHeader title="Справка" onBack={onBack}>
        <IconButton
          icon={help.isSearchOpen ? X : Search}
          label={help.isSearchOpen ? 'Закрыть поиск' : 'Поиск по справке'}
          onPress={help.toggleSearch}
        />
      </ScreenHeader>

      {help.isSearchOpen && (
        <SearchField
          label="Поиск по справке"
          query={help.query}
          onChange={help.setQuery}
          style={styles.search}
        />
      )}

      {help.isSearchOpen && help.query.length >= 2 ? (
        <HelpSearchResults
          pages={pages}
          areAllSettled={areAllSettled}
          onRetry={retry}
          query={help.query}
          onOpen={help.openResult}
        />
      ) : (
        <>
          {!help.isSearchOpen && help.term !== '' && (
            <AppPress
              onPress={help.clearTerm}
              accessibilityLabel={`Найдено: «${help.term}», убрать подсветку`}
              style={[styles.pill, { backgroundColor: colors.g1 }]}
            >
              <AppText
                variant="note"
                weight="medium"
                tone="accent"
                numberOfLines={1}
                style={styles.pillText}
              >
                {`Найдено: «${help.term}»`}
              </AppText>
              <AppIcon icon={X} size={14} tone="accent" />
            </AppPress>
          )}
          {!help.isSearchOpen && <HelpChips active={help.page} onPress={help.openPage} />}
          <HelpPageStack
            pages={pages}
            areAllSettled={areAllSettled}
            onRetry={retry}
            active={help.page}
            visited={help.visited}
            anchor={help.anchor}
            term={help.term}
          />
        </>
      )}
    </View>
  );
}

type Options = { firstPage: HelpPageKey; anchor?: string; onBack: () => void };

/** State of the help screen: the open page, the search, and the anchor or term that the page highlights. */
function useHelpScreen({ firstPage, anchor: firstAnchor, onBack }: Options) {
  const [page, setPage] = useState(firstPage);
  const [visited, setVisited] = useState<HelpPageKey[]>([firstPage]);
  const [anchor, setAnchor] = useState(firstAnchor);
  const [term, setTerm] = useState('');
  const [isSearchOpen, setIsSearchOpen] = useState(false);
  const [query, setQuery] = useState('');

  const closeSearch = () => {
    setIsSearchOpen(false);
    setQuery('');
  };

  const show = (key: HelpPageKey, nextTerm: string) => {
    setPage(key);
    setVisited((keys) => (keys.includes(key) ? keys : [...keys, key]));
    setTerm(nextTerm);
    setAnchor(undefined);
    closeSearch();
  };

  const stepBack = useEffectEvent(() => {
    if (isSearchOpen) closeSearch();
    else onBack();
    return true;
  });
  // Registered again when the search opens, because the newest listener is asked first.
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useEffect(() => onHardwareBack(() => stepBack()), [isSearchOpen]);

  return {
    page,
    visited,
    anchor,
    term,
    isSearchOpen,
    query,
    setQuery,
    clearTerm: () => setTerm(''),
    openPage: (key: HelpPageKey) => show(key, ''),
    openResult: (key: HelpPageKey) => show(key, query.trim()),
    toggleSearch() {
      if (!isSearchOpen) {
        setIsSearchOpen(true);
        return;
      }
      closeSearch();
      setTerm('');
    },
  };
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  search: { marginHorizontal: Spacing.lg, marginBottom: Spacing.md },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    maxWidth: '90%',
    gap: Spacing.sm,
    marginLeft: Spacing.lg,
    marginBottom: Spacing.sm,
    paddingHorizontal: Spacing.md,
    paddingVertical: Spacing.sm,
    borderRadius: Radius.full,
  },
  pillText: { flexShrink: 1 },
});
