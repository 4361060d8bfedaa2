/*
 * Draws one row of a post's thread in one of three looks, chosen by `row.kind`. The 'more' and
 * 'deleted' rows return early, so only a 'comment' row is joined with its author and drawn as a
 * card. The callbacks are wrapped so that they receive the converted comment instead of the raw VK
 * record, and a callback that is left out gives the card no handler.
 */
import { StyleSheet } from 'react-native';
import { openContentUrl } from '@/text/links/openContentUrl';
import { pluralize } from '@/ui/format/formatNumber';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { type Authors, getAuthorInfo } from '@/vk/authors';
import { getWallPostUrl } from '@/vk/wallPost';
import { type CommentActions, CommentCard } from '../card/CommentCard';
import { convertVkComment, type ShownComment } from '../card/ShownComment';
import type { ThreadRow } from './buildThread';

type Props = {
  row: ThreadRow;
  /** The key of the commented post. */
  postKey: string;
  authors: Authors;
  actions: CommentActions;
  onReply?: (comment: ShownComment) => void;
  onDelete?: (comment: ShownComment) => void;
};

const pluralizeAnswers = (count: number) => pluralize(count, 'ответ', 'ответа', 'ответов');

/** A comment, a deleted comment that still has answers, or a link to answers that VK hasn't sent. */
export function ThreadRowView({ row, postKey, authors, onReply, onDelete, ...card }: Props) {
  const { comment } = row;
  // Here `comment` is the top-level comment whose answers are missing, so the link leads to that
  // comment within the post.
  if (row.kind === 'more') {
    return (
      <AppLink
        title={`Ещё ${pluralizeAnswers(row.count)} во ВКонтакте`}
        onPress={() => void openContentUrl(`${getWallPostUrl(postKey)}?reply=${comment.id}`)}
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
  const shown = convertVkComment(comment, authors);
  // False for a top-level comment, even if it names a user. An answer without `reply_to_user`
  // falls through to the count below, and since buildThread gives answers 0 replies, it ends up
  // with no footnote.
  const answeredUserId = row.isReply && comment.reply_to_user;
  const footnote = answeredUserId
    ? `Ответ для: ${getAuthorInfo(answeredUserId, authors).name}`
    : row.replies > 0 && pluralizeAnswers(row.replies);
  return (
    <CommentCard
      {...card}
      comment={shown}
      isReply={row.isReply}
      footnote={
        footnote && (
          <AppText variant="note" tone="sub">
            {footnote}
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
