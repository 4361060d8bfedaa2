import { deletedMark } from '@/comments/deletion/deletedComments';
import type { WallComment } from '@/records/vk/vk';

type ThreadComment = Omit<WallComment, 'thread'>;

/** One row below a post. */
export type ThreadRow =
  | { kind: 'comment'; comment: ThreadComment; isReply: boolean; replies: number }
  /** Its answers still hang on it. */
  | { kind: 'deleted'; comment: ThreadComment }
  /** Answers that VK has not sent along. */
  | { kind: 'more'; comment: ThreadComment; count: number };

/** Those deleted here a moment ago, which VK still counts. */
export function countJustDeleted(
  comments: readonly WallComment[],
  owner_id: number,
  deleted: readonly string[],
): number {
  return comments
    .flatMap((comment) => [comment, ...comment.thread.items])
    .filter(({ id, deleted: isKnown }) => !isKnown && deleted.includes(deletedMark(owner_id, id)))
    .length;
}

/** The comments with their answers below them; what is deleted keeps its place only while it has answers. */
export function buildThread(
  comments: readonly WallComment[],
  owner_id: number,
  deleted: readonly string[],
): ThreadRow[] {
  const marks = new Set(deleted);
  const isGone = ({ id, deleted }: ThreadComment) =>
    deleted === true || marks.has(deletedMark(owner_id, id));

  return comments.flatMap(({ thread, ...comment }): ThreadRow[] => {
    const shown = thread.items.filter((reply) => !isGone(reply));
    const count = Math.max(0, thread.count - thread.items.length);
    const replies = shown.length + count;
    if (isGone(comment) && replies === 0) return [];
    return [
      isGone(comment)
        ? { kind: 'deleted', comment }
        : { kind: 'comment', comment, isReply: false, replies },
      ...shown.map((reply): ThreadRow => {
        return { kind: 'comment', comment: reply, isReply: true, replies: 0 };
      }),
      ...(count > 0 ? [{ kind: 'more' as const, comment, count }] : []),
    ];
  });
}
