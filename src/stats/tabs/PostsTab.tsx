/*
 * Lists published posts page by page, with chips that choose the sort order and a button that
 * leaves the export to the parent. The chosen sort is local state and goes into the query together
 * with the community and the period; the loaded rows aren't sorted here. `usePosts` joins the
 * pages and wraps `fetchNextPage`, so that requests for more posts wait while the tab is hidden.
 */
import Download from 'lucide-react-native/icons/download';
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { uniqueBy } from '@/core/uniqueBy';
import { pluralForm, pluralize } from '@/ui/format/formatNumber';
import { AppChip } from '@/ui/kit/AppChip';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';
import { QueryList } from '@/ui/list/QueryList';
import { Spacing } from '@/ui/tokens';
import {
  type PostsSort,
  type PublishedPost,
  type StatsPeriod,
  usePostsListInfinite,
} from '../data/publishedPosts';
import { PostStatsRow } from './PostStatsRow';

const SORTS: readonly { key: PostsSort; label: string }[] = [
  { key: 'reach_total', label: 'Охват' },
  { key: 'views', label: 'Просмотры' },
  { key: 'likes', label: 'Лайки' },
  { key: 'comments', label: 'Комменты' },
];

type Props = {
  groupId: string | null;
  period: StatsPeriod;
  onExport: () => void;
  isExporting: boolean;
};

/** Posts published through the service, sorted by one of their figures. */
export function PostsTab({ groupId, period, onExport, isExporting }: Props) {
  const [sort, setSort] = useState<PostsSort>('reach_total');
  const { query, posts, total } = usePosts(groupId, period, sort);
  return (
    <View style={styles.fill}>
      <View style={styles.tools}>
        <ScrollView
          keyboardShouldPersistTaps="handled"
          horizontal
          showsHorizontalScrollIndicator={false}
          contentContainerStyle={styles.sorts}
        >
          {SORTS.map(({ key, label }) => (
            <AppChip key={key} label={label} active={key === sort} onPress={() => setSort(key)} />
          ))}
        </ScrollView>
        <IconButton
          icon={Download}
          label="Выгрузить таблицу"
          tone="sub"
          busy={isExporting}
          onPress={onExport}
        />
      </View>
      <QueryList
        query={query}
        items={posts}
        order={`${groupId} ${period} ${sort}`}
        keyExtractor={({ garage_item_id }) => garage_item_id}
        renderItem={({ item }) => <PostStatsRow item={item} />}
        empty={{
          title: 'Нет записей',
          subtitle: 'За выбранный период нет опубликованных постов.',
        }}
        footer={
          posts.length > 0 ? (
            <AppText variant="note" tone="sub" style={styles.count}>
              {query.hasNextPage ? `${posts.length} из ${total}` : describeTotal(total)}
            </AppText>
          ) : null
        }
      />
    </View>
  );
}

/**
 * For the footer once no further page is left. Before that it shows how many of the total are
 * loaded, such as "40 из 95".
 */
const describeTotal = (total: number) =>
  `${pluralForm(total, 'Всего', 'Все')} ${pluralize(total, 'запись', 'записи', 'записей')}`;

/**
 * An item that appears on two pages is kept once. The list uses the same id as its row key, and
 * keys must be unique.
 */
const unique = (pages: readonly { items: PublishedPost[] }[]) =>
  uniqueBy(
    pages.flatMap(({ items }) => items),
    ({ garage_item_id }) => garage_item_id,
  );

/** The loaded posts. A next page requested while the tab is hidden is loaded when the tab is shown again. */
function usePosts(groupId: string | null, period: StatsPeriod, sort: PostsSort) {
  const query = usePostsListInfinite(groupId, period, sort);
  const { data, hasNextPage, isFetching, isFetchNextPageError, fetchNextPage } = query;
  const isInFront = useIsInFront();
  // Remembers that a page was requested while hidden. It is a flag, not a counter, so several such
  // requests still load one page.
  const [isAwaited, setIsAwaited] = useState(false);
  const pages = data?.pages ?? [];
  const posts = unique(pages);

  // Waits while a fetch is running. After a failed next page it stays false, so the effect doesn't
  // repeat the failing request by itself.
  const isNextDue = isInFront && hasNextPage && !isFetching && !isFetchNextPageError && isAwaited;
  useEffect(() => {
    if (!isNextDue) return;
    // Cleared as the fetch starts, so that one remembered request loads one page. `cancelRefetch:
    // false` leaves a fetch that is already under way alone instead of replacing it.
    setIsAwaited(false);
    void fetchNextPage({ cancelRefetch: false });
  }, [isNextDue, fetchNextPage]);

  return {
    query: {
      ...query,
      // Takes the place of the query's own function. While hidden it only sets the flag and
      // resolves at once, before anything is loaded.
      fetchNextPage: async (options: { cancelRefetch: boolean }) => {
        if (isInFront) await fetchNextPage(options);
        else setIsAwaited(true);
      },
    },
    posts,
    total: pages.at(-1)?.total ?? 0,
  };
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  tools: { flexDirection: 'row', alignItems: 'center', paddingRight: Spacing.sm },
  sorts: { gap: Spacing.sm, paddingHorizontal: Spacing.lg, paddingVertical: Spacing.sm },
  count: { textAlign: 'center', paddingVertical: Spacing.md },
});
