/*
 * Shows the recent comments of one community as a searchable list in which a comment can be
 * answered or deleted. The polled feed passes through a fixed chain: it is held still while
 * touched, then stripped of deleted comments, then narrowed by the search, and the result goes to
 * the list. Pressing reply starts a draft for the answer bar, and pressing delete sets the target
 * of the deletion sheet, which receives the request as a function. The status line above the list
 * gives the community, the period, the count and the age of the data.
 */
import ArrowUp from 'lucide-react-native/icons/arrow-up';
import Search from 'lucide-react-native/icons/search';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AnswerBar } from '@/comments/answers/AnswerBar';
import { beginAnswer } from '@/comments/answers/answers';
import { CommentCard } from '@/comments/card/CommentCard';
import { convertRecentComment } from '@/comments/card/ShownComment';
import { useCommentActions } from '@/comments/card/useCommentActions';
import { type CommentToDelete, DeleteCommentSheet } from '@/comments/deletion/DeleteCommentSheet';
import { getCommentKey, useDeletedComments } from '@/comments/deletion/deletedComments';
import { api } from '@/core/api/api';
import { useActiveGroup } from '@/core/community/activeGroup';
import { findCommunity } from '@/core/community/communityIds';
import { useSettings } from '@/core/settings/settings';
import { useShowSettings } from '@/navigation/useShowSettings';
import { toServiceTime } from '@/records/serviceClock';
import { createTextSearch } from '@/text/createTextSearch';
import { formatDate } from '@/ui/format/formatDate';
import { ImageViewer } from '@/ui/ImageViewer';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { SearchField } from '@/ui/kit/SearchField';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { HiddenWhileCramped } from '@/ui/layout/RoomToWrite';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { useBackPress } from '@/ui/layout/useBackPress';
import { type ListHandle, QueryList } from '@/ui/list/QueryList';
import { useFrozenWhileTouched } from '@/ui/list/useFrozenWhileTouched';
import { Spacing } from '@/ui/tokens';
import { useImageViewer } from '@/ui/useImageViewer';
import { useNow } from '@/ui/useNow';
import { PostPreview } from './PostPreview';
import {
  type FeedComment,
  getCommentsGroupId,
  usePostPreviews,
  useRecentComments,
} from './recentComments';

/** One draft for the whole feed, even if it shows another community's comments later. */
const DRAFT_KEY = 'feed';

/**
 * isInFront controls the polling: the feed is refetched at intervals only while it is true.
 */
type Props = { isInFront: boolean; onBack: () => void };

/** The feed of recent comments under a community's posts, to answer and delete. */
export function CommentsScreen({ isInFront, onBack }: Props) {
  const { data: settings } = useSettings({ snapshot: true });
  const showSettings = useShowSettings();
  const { activeGroupId, groups } = useActiveGroup();
  // The community chosen in the settings wins if it is among the user's groups. Otherwise, and
  // while the settings are still loading, the active one is used.
  const groupId = getCommentsGroupId(settings?.comments_group_id, activeGroupId, groups);
  // One day is the period until the settings have loaded or if they don't name one.
  const days = settings?.comments_days ?? 1;
  const feed = useRecentComments(groupId, days, isInFront);
  const deleted = useDeletedComments();
  // The comment whose deletion sheet is open, or undefined when there is none.
  const [deleting, setDeleting] = useState<CommentToDelete>();
  const viewer = useImageViewer();
  const actions = useCommentActions(viewer.open, groupId);
  const list = useRef<ListHandle>(null);
  // Null means that the search is closed, and an empty string that its field is open with nothing
  // typed. The two must stay apart, as the field is rendered for any value but null.
  const [query, setQuery] = useState<string | null>(null);
  useBackPress(onBack);

  // This can be undefined for an id that isn't in the groups. The status line then shows the bare
  // id, or a dash without one.
  const group = findCommunity(groups, groupId);
  // While the list is touched it doesn't change, or new comments would move the buttons under the finger.
  const { held: frozen, handlers } = useFrozenWhileTouched(feed.data);
  // Deleted comments are filtered out after the freeze, so a deletion takes effect at once even
  // while the list is held. The key has to be built as in the deletion, from the comment's own
  // group_id and its id.
  const comments = (frozen ?? []).filter(
    ({ group_id, comment_id }) => !deleted.includes(getCommentKey(group_id ?? '', comment_id)),
  );
  // A query of spaces alone counts as no search: it trims to an empty string, so the status shows
  // the total and an empty list offers to change the period.
  const searched = query?.trim() ?? '';
  const isFound = createTextSearch(searched);
  const found = comments.filter((comment) => isFound(comment, comment.text));
  // The ids come from the live feed and not the held one, so the texts for new comments can load
  // while the list is touched. The Set drops repeats: comments under posts 7, 7 and 9 ask for 7
  // and 9.
  const { data: posts = {}, isLoading: arePostsLoading } = usePostPreviews(groupId, [
    ...new Set((feed.data ?? []).map(({ post_id }) => post_id)),
  ]);

  // Without a group_id the card gets neither a reply nor a delete handler, since both requests
  // need the community. The owner id is the negated number: "123" gives -123, while a short name
  // gives NaN, which becomes undefined.
  function renderComment({ item }: { item: FeedComment }) {
    const { group_id, feedGroupId, comment_id, post_id } = item;
    const shown = convertRecentComment(item);
    return (
      <CommentCard
        comment={shown}
        actions={actions}
        searchQuery={query ?? ''}
        context={
          <PostPreview
            groupId={group_id}
            postId={post_id}
            text={posts[post_id]}
            isLoading={arePostsLoading}
          />
        }
        onReply={
          group_id
            ? () =>
                beginAnswer(DRAFT_KEY, {
                  group_id,
                  groupName: group?.display_name,
                  post_id,
                  comment: { id: comment_id, authorName: shown.author.name },
                })
            : undefined
        }
        onDelete={
          group_id
            ? () =>
                setDeleting({
                  comment: shown,
                  postId: post_id,
                  groupId: feedGroupId ?? group_id,
                  ownerId: -Number(group_id) || undefined,
                  // Wrapping the request in a function means that opening the sheet sends nothing.
                  // The deletion goes out when the sheet's flow calls it.
                  send: () =>
                    api.delete(`/vk/wall-comments/${comment_id}`, { params: { group_id } }),
                })
            : undefined
        }
      />
    );
  }

  // The list's order string changes with the community, the period or the trimmed search, and
  // extraData names what renderComment reads besides its item. A new outside value used in
  // renderComment belongs there too. When the sheet closes, the target is cleared only if it is
  // still the one being closed, so a late close can't dismiss a newer one.
  return (
    <KeyboardScreen endsInBar>
      <ScreenHeader title="Комментарии" onBack={onBack}>
        <IconButton
          icon={Search}
          label="Поиск по комментариям"
          tone={query === null ? 'text' : 'accent'}
          onPress={() => setQuery((open) => (open === null ? '' : null))}
        />
        <IconButton icon={ArrowUp} label="К началу" onPress={() => list.current?.scrollToTop()} />
      </ScreenHeader>
      {query !== null && (
        <SearchField
          label="Поиск по тексту"
          query={query}
          onChange={setQuery}
          onClose={() => setQuery(null)}
          style={styles.search}
        />
      )}
      <HiddenWhileCramped>
        <FeedStatus
          community={group?.display_name ?? groupId ?? '—'}
          days={days}
          count={
            searched && feed.data
              ? `найдено: ${found.length}`
              : comments.length > 0 && `${comments.length}\u00A0шт.`
          }
          loadedAt={feed.data && feed.dataUpdatedAt}
          isLoading={feed.isFetching}
        />
      </HiddenWhileCramped>
      <View style={styles.fill} {...handlers}>
        <QueryList
          ref={list}
          query={feed}
          items={found}
          order={`${groupId} ${days} ${searched}`}
          keyExtractor={({ post_id, comment_id }) => `${post_id}_${comment_id}`}
          renderItem={renderComment}
          extraData={[posts, arePostsLoading, query]}
          empty={
            searched
              ? { title: 'Ничего не найдено' }
              : {
                  title: 'Нет комментариев',
                  subtitle: `За выбранный период (${formatPeriod(days)}) комментариев не найдено.\nПотяните вниз для обновления.`,
                  action: {
                    title: 'Изменить период',
                    onPress: () => showSettings('settings', { focus: 'comments' }),
                  },
                }
          }
        />
      </View>
      <AnswerBar draftKey={DRAFT_KEY} placeholder="Ответ от имени группы..." />
      <DeleteCommentSheet
        target={deleting}
        onClose={(closed) => setDeleting((now) => (now === closed ? undefined : now))}
      />
      <ImageViewer {...viewer.shown} />
    </KeyboardScreen>
  );
}

/**
 * Fifteen minutes, or 900,000 ms. From this age on the time is shown in the error tone.
 */
const STALE_MS = 15 * 60_000;

/**
 * The count is false when there is nothing to count, and the line then leaves it out together with
 * its separator.
 */
type FeedStatusProps = {
  community: string;
  days: number;
  count: string | false;
  /** When the list was last fetched, in milliseconds by the phone's clock. */
  loadedAt: number | undefined;
  /**
   * True during background refetches as well, when the age gives way to the updating text.
   */
  isLoading: boolean;
};

/** Tells which community's comments are shown, for which period, and how old they are. */
function FeedStatus({ community, days, count, loadedAt, isLoading }: FeedStatusProps) {
  const now = useNow();
  // The phone's time is converted before it is compared with now. Without loadedAt the date is
  // built from NaN, but the age isn't rendered then.
  const fetched = new Date(toServiceTime(loadedAt ?? Number.NaN));
  // The limit itself counts as stale: at exactly 15 minutes the tone is already that of an error,
  // at 14 minutes and 59 seconds it is not.
  const isStale = now.getTime() - fetched.getTime() >= STALE_MS;
  return (
    <View style={styles.status}>
      <AppText variant="note" tone="sub" style={styles.about}>
        {[community, formatPeriod(days), count].filter(Boolean).join(' · ')}
      </AppText>
      {loadedAt !== undefined && (
        <AppText variant="note" tone={isLoading ? 'sub' : isStale ? 'err' : 'ok'}>
          {isLoading ? 'Обновляем…' : formatDate(fetched, 'ageInMinutes', now)}
        </AppText>
      )}
    </View>
  );
}

/**
 * Gives a word for 1 and for 7 days and a number for the rest, so 3 becomes "за 3 дн.". The status
 * line and the text of the empty list share it.
 */
function formatPeriod(days: number): string {
  if (days === 1) return 'сегодня';
  return days === 7 ? 'за неделю' : `за ${days} дн.`;
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  search: { marginHorizontal: Spacing.lg, marginBottom: Spacing.sm },
  status: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    paddingHorizontal: Spacing.lg,
    paddingBottom: Spacing.sm,
  },
  about: { flex: 1 },
});
