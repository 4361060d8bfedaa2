/*
 * Shows one feed at a time: the submitted ad-hoc search or one of the active VK parsers, picked by
 * chips in a header that lies over the list. `activeSearch` takes precedence over `selectedId`,
 * and the single `feed` derived from them drives the request, the list's key and the header's
 * return. The handlers only change this state or refetch. The measured height of the header flows
 * back as empty space at the top of the list.
 */
import Search from 'lucide-react-native/icons/search';
import Users from 'lucide-react-native/icons/users';
import { useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useRefetchOnReturn } from '@/core/cache/listFreshness';
import { toast } from '@/core/toast';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { useShowSettings } from '@/navigation/useShowSettings';
import { parsersKey } from '@/parsers/data/parserRecords';
import { useParsersList } from '@/parsers/data/parsers';
import { isVkParser, type Parser } from '@/records/parsers';
import { NETWORK_COLORS } from '@/ui/colors/networkColors';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { SearchField } from '@/ui/kit/SearchField';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { FeedChips } from './FeedChips';
import { FoundPostList } from './FoundPostList';
import { type Feed, toFeed, useFoundPosts } from './foundPosts';
import { useScrollHeader } from './useScrollHeader';

/**
 * Parsers that are switched off pass too: they get no chip, but the first of all these is still
 * used for imports when no parser is current.
 */
const isFeedParser = (parser: Parser) => !parser.is_deleted && isVkParser(parser);

const NOTHING_FOUND = {
  title: 'Нет результатов',
  subtitle: 'По данному запросу ничего не найдено',
};
const NOTHING_CHOSEN = {
  title: 'Нет результатов',
  subtitle: 'Введите запрос или добавьте поиск:\nЕщё → Парсеры → «+» → VK Поиск',
};

/** The tab "Лента": what the VK parsers find, and ad-hoc searches. */
export function SearchFeedScreen() {
  const isInFront = useTabNavigation().targetTabKey === 'feed';
  const showSettings = useShowSettings();
  const { colors } = useAppTheme();
  const list = useParsersList();
  useRefetchOnReturn(parsersKey, isInFront);
  const [selectedId, setSelectedId] = useState<string>();
  const [text, setText] = useState('');
  /** The submitted search; `text` may have been edited since. */
  const [activeSearch, setActiveSearch] = useState('');
  // The header's height; 100 serves until `onLayout` has measured it, and it changes when the line
  // with the active search comes or goes.
  const [height, setHeight] = useState(100);

  const feedParsers = (list.data ?? []).filter(isFeedParser);
  const shown = feedParsers.filter(({ is_active }) => is_active);
  // If the selected parser was switched off or deleted on another device, the first one is shown.
  const current = activeSearch
    ? undefined
    : (shown.find(({ id }) => id === selectedId) ?? shown[0]);
  // It stays selected when another parser becomes the first one.
  if (!activeSearch && current?.id !== selectedId) setSelectedId(current?.id);
  // Undefined only when there is neither a search nor an active parser; then no posts are
  // requested.
  const feed: Feed | undefined = activeSearch
    ? { kind: 'words', words: activeSearch }
    : current && toFeed(current);
  // `JSON.stringify(undefined)` gives undefined, not a string, hence the fallback.
  const feedKey = JSON.stringify(feed) ?? '';
  const query = useFoundPosts(feed, isInFront);
  const { posts = [], total = 0 } = query.data ?? {};
  // The header returns for another feed, and also when the same feed becomes empty or stops being
  // so: an empty list leaves nothing to scroll up to bring it back.
  const header = useScrollHeader(height, `${feedKey} ${posts.length === 0}`);

  // Ends the search. Without `next` the selection is dropped as well, so the first active parser
  // is shown, even if another one was selected before the search.
  function clearSearch(next?: Parser) {
    setText('');
    setActiveSearch('');
    setSelectedId(next?.id);
  }

  function search() {
    const typed = text.trim();
    const problem = findSearchProblem(typed);
    if (problem) return toast.error(problem);
    Keyboard.dismiss();
    // The same words make the same feed and query key, so setting the state again would load
    // nothing; only the refetch makes a repeated submit reload.
    if (typed === activeSearch) void query.refetch();
    setActiveSearch(typed);
  }

  function select(parser: Parser) {
    // During a search `current` is undefined, so a press on any chip ends the search. Otherwise a
    // press on the selected chip reloads its feed.
    if (parser.id === current?.id) void query.refetch();
    else clearSearch(parser);
  }

  // Both rows get the same selected id, so choosing a chip in one row deselects the chip in the
  // other.
  const chips = (type: Parser['parser_type']) => ({
    parsers: shown.filter(({ parser_type }) => parser_type === type),
    selectedId: current?.id,
    onSelect: select,
  });
  // Also false during an ad-hoc search, whose total therefore goes to the row of searches while
  // the row of walls gets 0.
  const isWall = current?.parser_type === 'vk_wall';
  return (
    <FoundPostList
      // Without a feed the list shows whether the parsers are still loading or have failed to.
      query={feed ? query : list}
      posts={feed ? posts : []}
      feedKey={feedKey}
      empty={
        feed
          ? NOTHING_FOUND
          : {
              ...NOTHING_CHOSEN,
              action: { title: 'Открыть парсеры', onPress: () => showSettings('parsers') },
            }
      }
      parser={current ?? feedParsers[0]}
      header={<View style={{ height }} />}
      coveredTop={height}
      scrollView={header.scrollView}
    >
      <Animated.View
        onLayout={({ nativeEvent }) => setHeight(Math.round(nativeEvent.layout.height))}
        style={[styles.header, { backgroundColor: colors.bg }, header.style]}
      >
        <SearchField
          label="Поиск по VK"
          query={text}
          onChange={setText}
          onSubmit={search}
          style={styles.search}
        />
        {activeSearch !== '' && (
          <View style={styles.line}>
            <AppText tone="sub" numberOfLines={1} style={styles.words}>
              {`Поиск: ${activeSearch}`}
            </AppText>
            <AppLink title="Сбросить" onPress={() => clearSearch()} />
          </View>
        )}
        <FeedChips {...chips('vk_search')} icon={Search} total={isWall ? 0 : total} />
        <FeedChips
          {...chips('vk_wall')}
          icon={Users}
          color={NETWORK_COLORS.vk}
          total={isWall ? total : 0}
        />
      </Animated.View>
    </FoundPostList>
  );
}

// With the apostrophe of Ukrainian words.
const ALLOWED = /^[\p{L}\p{M}\p{N}\s_.,!?'’-]*$/u;

/** Says why a search can't be sent; undefined if it can. */
function findSearchProblem(words: string): string | undefined {
  // This check also catches an empty field, which the pattern alone would accept. The text is
  // already trimmed: " я " counts as one character and fails.
  if (words.length < 2) return 'Минимум 2 символа для поиска';
  // Letters of any alphabet pass, signs outside the list don't: "хлеб, 2 кг" can be sent, "#хлеб"
  // can't.
  return ALLOWED.test(words) ? undefined : 'Только буквы, цифры, пробелы и знаки препинания';
}

/**
 * Being absolute, the header takes no room in the layout; that is why the list starts with empty
 * space of the same height.
 */
const styles = StyleSheet.create({
  header: {
    position: 'absolute',
    zIndex: 1,
    top: 0,
    left: 0,
    right: 0,
    gap: Spacing.sm,
    paddingTop: Spacing.sm,
    paddingBottom: Spacing.sm,
  },
  search: { marginHorizontal: Spacing.lg },
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    paddingHorizontal: Spacing.lg,
  },
  words: { flex: 1 },
});
