import { StyleSheet } from 'react-native';
import { VK_DOMAIN } from '@/core/vkHosts';
import { openContentUrl } from '@/text/links/openContentUrl';
import { pluralize } from '@/ui/format/formatNumber';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { type Authors, getAuthorInfo } from '@/vk/authors';
import { CommentCard, type CommentPresses } from '../card/CommentCard';
import { ofThread, type ShownComment } from '../card/ShownComment';
import type { ThreadRow } from './buildThread';

type Props = {
  row: ThreadRow;
  /** Names the post that it is written under. */
  post: string;
  authors: Authors;
  presses: CommentPresses;
  isBusy: boolean;
  onReply?: (comment: ShownComment) => void;
  onDelete?: (comment: ShownComment) => void;
};

const answersOf = (count: number) => pluralize(count, 'ответ', 'ответа', 'ответов');

/** A comment below its post, or what stands in its place. */
export function ThreadRowView({ row, post, authors, onReply, onDelete, ...card }: Props) {
  const { comment } = row;
  if (row.kind === 'more') {
    return (
      <AppLink
        title={`Ещё ${answersOf(row.count)} во ВКонтакте`}
        onPress={() => void openContentUrl(`https://${VK_DOMAIN}/wall${post}?reply=${comment.id}`)}
        style={styles.more}
      />
    );
  }
  if (row.kind === 'deleted') {
    return (
      <AppText tone="sub" style={styles.deleted}>
        Комментарий удалён
      </AppText>
    );
  }
  const shown = ofThread(comment, authors);
  const answered = row.isReply && comment.reply_to_user;
  const note = answered
    ? `Ответ для: ${getAuthorInfo(answered, authors).name}`
    : row.replies > 0 && answersOf(row.replies);
  return (
    <CommentCard
      {...card}
      comment={shown}
      isReply={row.isReply}
      note={
        note && (
          <AppText variant="note" tone="sub">
            {note}
          </AppText>
        )
      }
      onReply={onReply && (() => onReply(shown))}
      onDelete={onDelete && (() => onDelete(shown))}
    />
  );
}

const styles = StyleSheet.create({
  more: { marginLeft: Spacing.xl + Spacing.lg, marginBottom: Spacing.md },
  deleted: {
    paddingHorizontal: Spacing.lg,
    paddingVertical: Spacing.md,
    marginBottom: Spacing.sm,
  },
});
