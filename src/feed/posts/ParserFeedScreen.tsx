/*
 * Shows the current results of one parser as a page with a way back. `toFeed` turns the parser
 * into a feed, `useFoundPosts` loads it, and `FoundPostList` draws the posts under a header with
 * their count and a reload button. A wall and a keyword search take the same path and differ in
 * their wording and in how a count of zero is treated.
 */
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import { StyleSheet } from 'react-native';
import type { Parser } from '@/records/parsers';
import { pluralize } from '@/ui/format/formatNumber';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { useBackPress } from '@/ui/layout/useBackPress';
import { Spacing } from '@/ui/tokens';
import { FoundPostList } from './FoundPostList';
import { toFeed, useFoundPosts } from './foundPosts';

const EMPTY_WALL = { title: 'Стена пуста', subtitle: 'На этой стене пока нет записей' };
const EMPTY_SEARCH = {
  title: 'Нет результатов',
  subtitle: 'По данному ключевому слову ничего не найдено',
};

/** What one parser finds at VK right now. */
export function ParserFeedScreen({ parser, onBack }: { parser: Parser; onBack: () => void }) {
  // Serialized below as the list's key, so an edited keyword or source makes another feed, which
  // starts from the top.
  const feed = toFeed(parser);
  const query = useFoundPosts(feed);
  // With a total of 0 the count is left out for a wall but kept for a search.
  const isWall = parser.parser_type === 'vk_wall';
  const { posts = [], total = 0 } = query.data ?? {};
  useBackPress(onBack);
  return (
    <FoundPostList
      query={query}
      posts={posts}
      feedKey={JSON.stringify(feed)}
      empty={isWall ? EMPTY_WALL : EMPTY_SEARCH}
      parser={parser}
    >
      <ScreenHeader title={isWall ? parser.name : (parser.keyword ?? '')} onBack={onBack}>
        {query.data && (total > 0 || !isWall) && (
          <AppText variant="note" tone="sub" style={styles.count}>
            {isWall
              ? pluralize(total, 'запись', 'записи', 'записей')
              : pluralize(total, 'результат', 'результата', 'результатов')}
          </AppText>
        )}
        <IconButton
          icon={RefreshCw}
          label="Обновить"
          busy={query.isFetching && !query.isFetchingNextPage}
          onPress={() => void query.refetch()}
        />
      </ScreenHeader>
    </FoundPostList>
  );
}

const styles = StyleSheet.create({ count: { paddingRight: Spacing.xs } });
