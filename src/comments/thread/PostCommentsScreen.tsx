import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CommentCard } from '@/comments/card/CommentCard';
import { convertPostComment } from '@/comments/card/ShownComment';
import { useCommentActions } from '@/comments/card/useCommentActions';
import { ComposerOverlay } from '@/composer/ComposerOverlay';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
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
import { usePostComments } from './postComments';

type Props = { ownerId: number; postId: number; onBack: () => void };

/** The comments under any VK post, to read and to use in a new post. */
export function PostCommentsScreen({ ownerId, postId, onBack }: Props) {
  const { colors } = useAppTheme();
  const query = usePostComments(ownerId, postId);
  const viewer = useImageViewer();
  const [draft, setDraft] = useState<CreativityDraft | null>(null);
  const actions = { ...useCommentActions(viewer.open), onUseInPost: setDraft };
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

const styles = StyleSheet.create({ fill: { flex: 1 }, total: { paddingRight: Spacing.sm } });
