import { useQueryClient } from '@tanstack/react-query';
import ArrowUp from 'lucide-react-native/icons/arrow-up';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AnswerBar } from '@/comments/answers/AnswerBar';
import { type AnswerWay, beginAnswer, useAnswer } from '@/comments/answers/answers';
import { isAnswerThere } from '@/comments/answers/findAnswer';
import { CommentCard } from '@/comments/card/CommentCard';
import { ofThread } from '@/comments/card/ShownComment';
import { useCommentPresses } from '@/comments/card/useCommentPresses';
import { askToDelete } from '@/comments/deletion/askToDelete';
import { deleteThreadComment, useDeletedComments } from '@/comments/deletion/deletedComments';
import { WALL_COMMENTS_KEY } from '@/comments/recent/recentComments';
import { useCommunityKeyPrompt } from '@/connect/useCommunityKeyPrompt';
import { createVkProxyApi, hasCommunityToken, type VkProxyClient } from '@/core/service/vkProxy';
import { useSettings } from '@/core/settings/settings';
import { VK_DOMAIN } from '@/core/vkHosts';
import { WallPostCard } from '@/post/published/WallPostCard';
import type { WallPost } from '@/records/vk/vk';
import { openContentUrl } from '@/text/openContentUrl';
import { ImageViewer } from '@/ui/ImageViewer';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { useBackPress } from '@/ui/layout/useBackPress';
import { type ListHandle, QueryList } from '@/ui/list/QueryList';
import { useHeldUnderTouch } from '@/ui/list/useHeldUnderTouch';
import { useAppTheme } from '@/ui/ThemeProvider';
import { pluralize } from '@/ui/text/pluralize';
import { Spacing } from '@/ui/tokens';
import { useImageViewer } from '@/ui/useImageViewer';
import { type Authors, getAuthorInfo, joinAuthors, NO_AUTHORS } from '@/vk/authors';
import { useWallComments, wallCommentsKey } from '@/vk/wallComments';
import { postKey } from '@/vk/wallPost';
import { showCommentCount } from '@/wall/data/changeWall';
import { buildThread, type ThreadRow } from './buildThread';

/** So long after it was opened, a post that grows does not push its comments away. */
const SETTLING_MS = 2000;

type Props<T> = {
  post: T;
  authors: Authors;
  /** The community on whose wall it stands, as the settings name it; none when it is not the user's own. */
  groupId: string | undefined;
  vk: VkProxyClient | undefined;
  /** Begins at the comments. */
  startsAtComments?: boolean;
  onMenuPress?: (post: T) => void;
  onBack: () => void;
};

/** A published post with all that is written under it, to be answered and deleted. */
export function WallPostDetail<T extends WallPost>({
  post,
  authors,
  groupId,
  vk,
  startsAtComments = false,
  onMenuPress,
  onBack,
}: Props<T>) {
  const { colors } = useAppTheme();
  const { data: settings } = useSettings({ snapshot: true });
  const list = useRef<ListHandle>(null);
  const viewer = useImageViewer();
  const presses = useCommentPresses(viewer.open);
  const thread = useWallComments(vk, post);
  const deleted = useDeletedComments();
  const place = postKey(post);
  const { isSending = false } = useAnswer(place);
  const askForKey = useCommunityKeyPrompt();
  const client = useQueryClient();
  const { reload, ...way } = useThreadWay(vk, post);
  const [openedAt] = useState(Date.now);
  useBackPress(onBack);

  const all = joinAuthors([authors, thread.data?.authors ?? NO_AUTHORS]);
  const onPost = { post_id: post.id, groupName: getAuthorInfo(post.owner_id, all).name };
  // An answer that comes in must not push another comment's buttons under the finger.
  const { held, handlers } = useHeldUnderTouch(thread.data);
  const rows = buildThread(held?.items ?? [], post.owner_id, deleted);
  const count = thread.data?.count ?? post.comments.count;
  const showCount = useEffectEvent(() => {
    if (groupId && count !== post.comments.count) showCommentCount(client, groupId, post, count);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever there are more or fewer.
  useEffect(() => showCount(), [count]);
  // Only who holds the community's key speaks for it here.
  const canDelete = vk !== undefined && hasCommunityToken(settings, groupId);

  function renderRow({ item }: { item: ThreadRow }) {
    const { comment } = item;
    if (item.kind === 'more') {
      return (
        <AppLink
          title={`Ещё ${pluralize(item.count, 'ответ', 'ответа', 'ответов')} во ВКонтакте`}
          onPress={() =>
            void openContentUrl(`https://${VK_DOMAIN}/wall${place}?reply=${comment.id}`)
          }
          style={styles.more}
        />
      );
    }
    if (item.kind === 'deleted') {
      return (
        <AppText tone="sub" style={styles.deleted}>
          Комментарий удалён
        </AppText>
      );
    }
    const shown = ofThread(comment, all);
    const answered = item.isReply && comment.reply_to_user;
    return (
      <CommentCard
        comment={shown}
        presses={presses}
        isReply={item.isReply}
        note={
          answered ? (
            <AppText variant="note" tone="sub">
              {`Ответ для: ${getAuthorInfo(answered, all).name}`}
            </AppText>
          ) : (
            item.replies > 0 && (
              <AppText variant="note" tone="sub">
                {pluralize(item.replies, 'ответ', 'ответа', 'ответов')}
              </AppText>
            )
          )
        }
        isBusy={isSending}
        onReply={
          groupId
            ? () =>
                beginAnswer(place, {
                  ...onPost,
                  group_id: groupId,
                  comment: { id: comment.id, authorName: shown.author.name },
                })
            : undefined
        }
        onDelete={
          canDelete
            ? () =>
                askToDelete(shown, () => deleteThreadComment(vk, post, comment.id).finally(reload))
            : undefined
        }
      />
    );
  }

  return (
    <KeyboardScreen style={[styles.fill, { backgroundColor: colors.bg }]}>
      <ScreenHeader title="Запись" onBack={onBack}>
        <IconButton
          icon={RefreshCw}
          label="Обновить"
          size="sm"
          busy={thread.isRefetching}
          onPress={() => void thread.refetch()}
        />
        <IconButton icon={ArrowUp} label="К записи" onPress={() => list.current?.scrollToTop()} />
      </ScreenHeader>
      <View style={styles.fill} {...handlers}>
        <QueryList
          ref={list}
          query={thread}
          items={rows}
          keyExtractor={({ kind, comment }) => `${kind} ${comment.id}`}
          getItemType={(row) => (row.kind === 'comment' ? `comment ${row.isReply}` : row.kind)}
          renderItem={renderRow}
          hasOwnHeader
          header={
            <>
              <WallPostCard
                post={post}
                authors={all}
                onMenuPress={onMenuPress}
                onOpenAuthor={(id, { name, avatar }) => presses.openOwner(id, name, avatar)}
                onOpenImage={viewer.open}
                onOpenRef={presses.onOpenRef}
              />
              <AppText
                variant="heading"
                accessibilityRole="header"
                onLayout={({ nativeEvent: { layout } }) => {
                  const isSettling = Date.now() - openedAt < SETTLING_MS;
                  if (startsAtComments && isSettling && layout.y > 0)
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
      {groupId && vk && (
        <AnswerBar
          place={place}
          way={way}
          usual={{ ...onPost, group_id: groupId }}
          placeholder="Написать комментарий..."
          isStopped={() => askForKey(groupId, 'Ответ от имени сообщества')}
        />
      )}
      <ImageViewer {...viewer.shown} />
    </KeyboardScreen>
  );
}

/** Answers go to VK itself, in the name of the community on whose wall the post stands. */
function useThreadWay(
  vk: VkProxyClient | undefined,
  post: WallPost,
): AnswerWay & { reload: () => void } {
  const client = useQueryClient();
  const { owner_id } = post;
  function reload() {
    void client.invalidateQueries({ queryKey: wallCommentsKey(post) });
    void client.invalidateQueries({ queryKey: WALL_COMMENTS_KEY });
  }
  return {
    reload,
    send: ({ group_id, post_id, comment, message, guid }) =>
      createVkProxyApi('community', group_id).call('wall.createComment', {
        owner_id,
        post_id,
        message,
        ...(comment && { reply_to_comment: comment.id }),
        from_group: -owner_id,
        guid,
      }),
    isThere: async ({ comment, ...answer }) =>
      vk !== undefined && isAnswerThere(vk, { ...answer, owner_id, comment_id: comment?.id }),
    onArrived: reload,
  };
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  heading: { paddingHorizontal: Spacing.lg, paddingVertical: Spacing.sm },
  more: { marginLeft: Spacing.xl + Spacing.lg, marginBottom: Spacing.md },
  deleted: {
    paddingHorizontal: Spacing.lg,
    paddingVertical: Spacing.md,
    marginBottom: Spacing.sm,
  },
});
