/*
 * Shows a post as the header of the list of its comments, with a place to answer below. Loaded
 * comments take two paths: a copy that stands still during a touch becomes the visible rows, while
 * the newest data gives the count and the keys of deleted comments that VK still lists. Those keys
 * are checked for restored comments after each load, and a changed count is written to the cached
 * wall. Answering needs an own community, open comments and a key; deleting opens a sheet that
 * holds the request until it is wanted.
 */
import { useQueryClient } from '@tanstack/react-query';
import ArrowUp from 'lucide-react-native/icons/arrow-up';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AnswerBar } from '@/comments/answers/AnswerBar';
import { type AnswerTarget, beginAnswer } from '@/comments/answers/answers';
import type { ShownComment } from '@/comments/card/ShownComment';
import { useCommentActions } from '@/comments/card/useCommentActions';
import { type CommentToDelete, DeleteCommentSheet } from '@/comments/deletion/DeleteCommentSheet';
import { showRestoredComments, useDeletedComments } from '@/comments/deletion/deletedComments';
import { useWallComments } from '@/comments/thread/wallComments';
import { useCommunityKeyPrompt } from '@/connect/key/useCommunityKeyPrompt';
import { hasCommunityToken } from '@/core/api/vkProxy';
import { useSettings } from '@/core/settings/settings';
import { WallPostCard } from '@/post/published/WallPostCard';
import type { WallPost } from '@/records/vk/vk';
import { ImageViewer } from '@/ui/ImageViewer';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { useBackPress } from '@/ui/layout/useBackPress';
import { type ListHandle, QueryList } from '@/ui/list/QueryList';
import { useFrozenWhileTouched } from '@/ui/list/useFrozenWhileTouched';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { useImageViewer } from '@/ui/useImageViewer';
import { type Authors, getAuthorInfo, joinAuthors, NO_AUTHORS } from '@/vk/authors';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { areCommentsClosed, getPostKey } from '@/vk/wallPost';
import { updateCachedCommentCount } from '@/wall/data/cachedWall';
import { buildThread, findStillListed } from './buildThread';
import { ThreadRowView } from './ThreadRowView';

/** For this long after opening, the list returns to the comments when the post above them grows. */
const SCROLL_LOCK_MS = 2000;

/**
 * Generic so that `onMenuPress` hands back the caller's own kind of post, with the fields it has
 * beyond a plain WallPost.
 */
type Props<T> = {
  post: T;
  authors: Authors;
  /** The account's community that owns the wall; `undefined` for other walls. */
  groupId: string | undefined;
  /** Opens scrolled to the comments. */
  startsAtComments?: boolean;
  onMenuPress?: (post: T) => void;
  onBack: () => void;
};

/** A published post with its comments, to answer and delete. */
export function WallPostDetail<T extends WallPost>({
  post,
  authors,
  groupId,
  startsAtComments = false,
  onMenuPress,
  onBack,
}: Props<T>) {
  const { colors } = useAppTheme();
  const vk = useAdminVkApi();
  const { data: settings } = useSettings({ snapshot: true });
  const list = useRef<ListHandle>(null);
  const viewer = useImageViewer();
  // The comments and the post card both get `viewer.open`, so one ImageViewer at the end of the
  // screen serves the images of both.
  const actions = useCommentActions(viewer.open, groupId);
  const thread = useWallComments(vk, post);
  const deleted = useDeletedComments();
  const postKey = getPostKey(post);
  const askForKey = useCommunityKeyPrompt();
  const client = useQueryClient();
  // The comment that the sheet asks about. Closing clears it only if the closed target is still
  // this one, so a late close can't dismiss a comment chosen since.
  const [deleting, setDeleting] = useState<CommentToDelete>();
  // `Date.now` is passed uncalled, so it runs once on mount and the value stays the same in later
  // renders. The scroll lock is measured from it.
  const [openedAt] = useState(Date.now);
  useBackPress(onBack);

  // Commenters are often not among the authors that came with the post, so both sets are joined.
  // Until the comments load, the post's own authors stand alone.
  const allAuthors = joinAuthors([authors, thread.data?.authors ?? NO_AUTHORS]);
  const groupName = getAuthorInfo(post.owner_id, allAuthors).name;
  // Without an own community there is no target, and this alone switches off the reply handlers,
  // the button and the answer bar.
  const postTarget = groupId ? { group_id: groupId, groupName, post_id: post.id } : undefined;
  // While the list is touched it doesn't change, or new comments would move the buttons under the finger.
  const { held: threadData, handlers } = useFrozenWhileTouched(thread.data);
  // The comments are the held copy, but `deleted` is current, so a comment deleted in the app
  // leaves the rows even during a touch.
  const rows = buildThread(threadData?.items ?? [], post.owner_id, deleted);
  // Uses the newest comments and not the held ones, because the result is subtracted from the
  // newest count.
  const stillListed = findStillListed(thread.data?.items ?? [], post.owner_id, deleted);
  // VK still counts comments that it still lists, so they are taken off: a count of 12 with two
  // such keys shows 10. Both numbers include answers. Before the first load the count stored in
  // the post is used.
  const count = thread.data ? thread.data.count - stillListed.length : post.comments.count;
  // An effect event sees the latest client and keys without making them dependencies. The effect
  // below therefore runs once per load, and not whenever a render builds a new `stillListed`
  // array.
  const showRestored = useEffectEvent(() => {
    if (vk && stillListed.length > 0) void showRestoredComments(client, vk, stillListed);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: another device may have restored what each load lists.
  useEffect(() => showRestored(), [thread.dataUpdatedAt]);
  // Brings the cached wall in line with what this screen counts. Nothing is written for walls of
  // others, or while the count equals the one in the post, which is also the case before the
  // comments load.
  const updateCount = useEffectEvent(() => {
    if (groupId && count !== post.comments.count)
      updateCachedCommentCount(client, groupId, post, count);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when the count changes.
  useEffect(() => updateCount(), [count]);
  // Answering and deleting need the community's own key.
  const hasKey = hasCommunityToken(settings, groupId);
  // Also requires the VK client, since the delete request goes through it; without either, the
  // rows get no delete handler.
  const canDelete = vk !== undefined && hasKey;
  const isClosed = areCommentsClosed(post);
  // Starts an answer to the post or to one of its comments. `begin` is handed to the key prompt
  // first; if the prompt returns false, there is nothing to ask and the answer begins at once.
  // Otherwise it must not begin here too, or it could start without a key.
  function answer(target: AnswerTarget) {
    const begin = () => beginAnswer(postKey, target);
    if (!askForKey(target.group_id, 'Ответ от имени сообщества', begin)) begin();
  }
  // Only opens the sheet. The target carries all that the deletion needs, so the sheet doesn't
  // have to know the post or the VK client.
  const askToDelete = (comment: ShownComment) =>
    groupId &&
    setDeleting({
      comment,
      postId: post.id,
      groupId,
      ownerId: post.owner_id,
      // Nothing is sent until `send` is called. The ids are those of the comment and post at the
      // time of asking, whatever the screen shows later.
      send: async () =>
        vk?.call('wall.deleteComment', { owner_id: post.owner_id, comment_id: comment.id }),
    });

  // At most one of the three parts below the list is shown: the notice for closed comments, the
  // button if the settings hold no key, or the answer bar if they do. The button also waits for
  // the settings, or it would appear for a moment before a stored key is known.
  return (
    <KeyboardScreen endsInBar style={[styles.fill, { backgroundColor: colors.bg }]}>
      <ScreenHeader title="Запись" onBack={onBack}>
        <IconButton
          icon={RefreshCw}
          label="Обновить"
          busy={thread.isRefetching}
          onPress={() => void thread.refetch()}
        />
        <IconButton icon={ArrowUp} label="К посту" onPress={() => list.current?.scrollToTop()} />
      </ScreenHeader>
      <View style={styles.fill} {...handlers}>
        <QueryList
          ref={list}
          query={thread}
          items={rows}
          keyExtractor={({ kind, comment }) => `${kind} ${comment.id}`}
          getItemType={(row) => (row.kind === 'comment' ? `comment ${row.isReply}` : row.kind)}
          renderItem={({ item }) => (
            <ThreadRowView
              row={item}
              postKey={postKey}
              authors={allAuthors}
              actions={actions}
              onReply={
                postTarget && !isClosed
                  ? ({ id, author }) =>
                      answer({ ...postTarget, comment: { id, authorName: author.name } })
                  : undefined
              }
              onDelete={canDelete ? askToDelete : undefined}
            />
          )}
          hasOwnHeader
          header={
            <>
              <WallPostCard
                post={post}
                authors={allAuthors}
                onMenuPress={onMenuPress}
                onOpenAuthor={(id, { name, avatar }) => actions.openOwner(id, name, avatar)}
                onOpenImage={viewer.open}
                onOpenRef={actions.onOpenRef}
              />
              <AppText
                variant="heading"
                accessibilityRole="header"
                onLayout={({ nativeEvent: { layout } }) => {
                  // Layout is reported again each time the post above changes its height, for
                  // example when more of it is drawn. A report 500 ms after opening scrolls back
                  // to the heading, one after 2500 ms leaves the list where the reader has moved
                  // it.
                  const isJustOpened = Date.now() - openedAt < SCROLL_LOCK_MS;
                  // `layout.y` is the height of what stands above the heading, so at 0 there is
                  // nothing to scroll past.
                  if (startsAtComments && isJustOpened && layout.y > 0)
                    list.current?.showFrom(layout.y);
                }}
                style={styles.heading}
              >
                {count > 0 ? `Комментарии (${count})` : 'Комментарии'}
              </AppText>
            </>
          }
          empty={{ title: 'Комментариев пока нет' }}
        />
      </View>
      {isClosed && (
        <AppText tone="sub" centred style={styles.closed}>
          Комментарии к этому посту закрыты
        </AppText>
      )}
      {postTarget && vk && !isClosed && settings && !hasKey && (
        <View style={styles.ask}>
          <AppButton
            title="Написать комментарий"
            variant="secondary"
            onPress={() => answer(postTarget)}
          />
        </View>
      )}
      {postTarget && vk && !isClosed && hasKey && (
        <AnswerBar
          draftKey={postKey}
          defaultTarget={postTarget}
          placeholder="Написать комментарий..."
        />
      )}
      <DeleteCommentSheet
        target={deleting}
        onClose={(closed) => setDeleting((now) => (now === closed ? undefined : now))}
      />
      <ImageViewer {...viewer.shown} />
    </KeyboardScreen>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  closed: { padding: Spacing.lg },
  ask: { paddingHorizontal: Spacing.lg, paddingVertical: Spacing.md },
  heading: { paddingHorizontal: Spacing.lg, paddingVertical: Spacing.sm },
});
