import { getCommentKey } from '@/comments/deletion/deletedComments';
import type { WallComment } from '@/records/vk/vk';

type ThreadComment = Omit<WallComment, 'thread'>;

/** A row of the list under a post. */
export type ThreadRow =
  | { kind: 'comment'; comment: ThreadComment; isReply: boolean; replies: number }
  /** Shown as a placeholder, because it still has answers. */
  | { kind: 'deleted'; comment: ThreadComment }
  /** How many further answers VK has, but hasn't sent. */
  | { kind: 'more'; comment: ThreadComment; count: number };

/** The keys of comments that were deleted in the app and that VK still lists and counts. */
export function findStillListed(
  comments: readonly WallComment[],
  owner_id: number,
  deleted: readonly string[],
): string[] {
  return comments
    .flatMap((comment) => [comment, ...comment.thread.items])
    .filter((comment) => !comment.deleted)
    .map(({ id }) => getCommentKey(owner_id, id))
    .filter((key) => deleted.includes(key));
}

/** Flattens comments and their answers into rows. Deleted comments stay only while they have answers. */
export function buildThread(
  comments: readonly WallComment[],
  owner_id: number,
  deleted: readonly string[],
): ThreadRow[] {
  const deletedKeys = new Set(deleted);
  const isDeleted = ({ id, deleted }: ThreadComment) =>
    deleted === true || deletedKeys.has(getCommentKey(owner_id, id));

  return comments.flatMap(({ thread, ...comment }): ThreadRow[] => {
    const shownReplies = thread.items.filter((reply) => !isDeleted(reply));
    const count = Math.max(0, thread.count - thread.items.length);
    const replies = shownReplies.length + count;
    if (isDeleted(comment) && replies === 0) return [];
    return [
      isDeleted(comment)
        ? { kind: 'deleted', comment }
        : { kind: 'comment', comment, isReply: false, replies },
      ...shownReplies.map((reply): ThreadRow => {
        return { kind: 'comment', comment: reply, isReply: true, replies: 0 };
      }),
      ...(count > 0 ? [{ kind: 'more' as const, comment, count }] : []),
    ];
  });
}
