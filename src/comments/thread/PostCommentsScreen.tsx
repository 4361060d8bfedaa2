/*
 * Shows the comments under one VK post page by page and lets a comment be taken into a new post.
 * The pages come from the server by offset, are merged into one list without repeats and go to the
 * list as cards. Using a comment sets a draft, which opens the composer over the screen, and
 * closing the composer clears it.
 */
import { useInfiniteQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CommentCard } from '@/comments/card/CommentCard';
import { convertPostComment } from '@/comments/card/ShownComment';
import { useCommentActions } from '@/comments/card/useCommentActions';
import { ComposerOverlay } from '@/composer/ComposerOverlay';
import { api } from '@/core/api/api';
import { validateListReply } from '@/core/api/validateReply';
import { fetchPageWithoutGap } from '@/core/cache/fetchPageWithoutGap';
import { uniqueBy } from '@/core/uniqueBy';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { readPostComment } from '@/records/vk/wallComments';
import { ImageViewer } from '@/ui/ImageViewer';
import { AppText } from '@/ui/kit/AppText';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { UnderLayer } from '@/ui/layout/UnderLayer';
import { useBackPress } from '@/ui/layout/useBackPress';
import { QueryList } from '@/ui/list/QueryList';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { useImageViewer } from '@/ui/useImageViewer';
import { useNow } from '@/ui/useNow';

type Props = { ownerId: number; postId: number; onBack: () => void };

/** The comments under any VK post, to read and to use in a new post. */
export function PostCommentsScreen({ ownerId, postId, onBack }: Props) {
  const { colors } = useAppTheme();
  const query = usePostComments(ownerId, postId);
  const viewer = useImageViewer();
  // The draft doubles as the open state of the composer: null means closed, and any other value
  // also marks the layer below as covered.
  const [draft, setDraft] = useState<CreativityDraft | null>(null);
  // Adds the use in a post to the shared actions. Its handler is the state setter itself, so the
  // draft it receives is stored as it is.
  const actions = { ...useCommentActions(viewer.open), onUseInPost: setDraft };
  // Zero stands for both not loaded and no comments, and the header shows no number in either
  // case.
  const total = query.data?.total ?? 0;
  const now = useNow();
  useBackPress(onBack);

  return (
    <View style={[styles.fill, { backgroundColor: colors.bg }]}>
      <UnderLayer isCovered={draft !== null} style={styles.fill}>
        <ScreenHeader title="Комментарии" onBack={onBack}>
          {total > 0 && (
            <AppText tone="sub" style={styles.total}>
              {total}
            </AppText>
          )}
        </ScreenHeader>
        <QueryList
          query={query}
          items={query.data?.comments ?? []}
          keyExtractor={({ comment_id }) => String(comment_id)}
          renderItem={({ item }) => (
            <CommentCard
              comment={convertPostComment(item)}
              actions={actions}
              isReply={item.is_reply}
              now={now}
              collapseLabel="Свернуть"
            />
          )}
          empty={{ title: 'Нет комментариев', subtitle: 'К этому посту пока никто не написал' }}
        />
      </UnderLayer>
      <ComposerOverlay draft={draft} onClose={() => setDraft(null)} />
      <ImageViewer {...viewer.shown} />
    </View>
  );
}

type Reply = { comments?: unknown; total_count?: unknown; next_from?: unknown };

/**
 * The number of comments asked for per request. The next offset comes from the reply and isn't
 * computed from this.
 */
const PAGE_SIZE = 50;

/** The comments under any VK post, loaded through the server. */
function usePostComments(owner_id: number, post_id: number) {
  // The key holds the owner and the post, so different posts never share pages. A loaded list
  // counts as fresh for two minutes.
  return useInfiniteQuery({
    queryKey: ['post-comments', owner_id, post_id],
    queryFn: (context) =>
      fetchPageWithoutGap(
        context,
        async (offset: number) => {
          const body = { owner_id, post_id, offset, count: PAGE_SIZE };
          const config = { _isRead: true };
          const reply = await api.post<Reply | null>('/parsers/post-comments', body, config);
          const data = reply.data ?? {};
          // A next_from of "50" gives 50, and a missing one gives NaN. As NaN > offset is false,
          // paging ends there. It ends as well when the server repeats the same or a smaller
          // offset, which would otherwise load the same comments again and again.
          const next = Number.parseInt(String(data.next_from), 10);
          return {
            comments: validateListReply(data.comments, readPostComment, {
              isFirstPage: offset === 0,
            }),
            total: Number(data.total_count) || 0,
            next: next > offset ? next : undefined,
          };
        },
        ({ comments }) => comments.map(({ comment_id }) => comment_id),
      ),
    initialPageParam: 0,
    // Undefined tells the query that there are no more pages.
    getNextPageParam: ({ next }) => next,
    // Offsets shift when comments are added between two requests, so neighbouring pages can
    // overlap. Repeats are removed by id, which also keeps the list's keys unique. The total is
    // taken from the first page.
    select: ({ pages }) => ({
      comments: uniqueBy(
        pages.flatMap(({ comments }) => comments),
        ({ comment_id }) => comment_id,
      ),
      total: pages[0]?.total ?? 0,
    }),
    staleTime: 120_000,
  });
}

const styles = StyleSheet.create({ fill: { flex: 1 }, total: { paddingRight: Spacing.sm } });
