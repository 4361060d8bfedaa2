import { useQueryClient } from '@tanstack/react-query';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { getVisibleText } from '@/text/parseContentText';
import { cutText } from '@/ui/format/cutText';
import { showConfirm } from '@/ui/showConfirm';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import type { ShownComment } from '../card/ShownComment';
import { reloadComments } from '../reloadComments';
import { deleteComment, deletedMark } from './deletedComments';
import { isCommentGone } from './isCommentGone';

const QUOTED = 80;

/** Returns what asks before a comment on that wall is deleted with `send`, and tells how it went. */
export function useDeleteComment() {
  const client = useQueryClient();
  const vk = useAdminVkApi();
  return async (comment: ShownComment, owner: string | number, send: () => Promise<unknown>) => {
    const isAgreed = await showConfirm({
      title: 'Удалить комментарий?',
      message: quoteOf(comment),
      yes: 'Удалить',
      isDestructive: true,
    });
    if (!isAgreed) return;
    const mark = deletedMark(owner, comment.id);
    const look = async () => vk !== undefined && isCommentGone(client, vk, mark);
    try {
      await deleteComment(mark, send, look);
      toast.success('Комментарий удалён');
    } catch (error) {
      tellError(error, 'Не удалось удалить комментарий');
    }
    reloadComments(client);
  };
}

function quoteOf({ author, text }: ShownComment) {
  const words = getVisibleText(text, QUOTED * 2);
  const quote = words.length > QUOTED ? `${cutText(words, QUOTED)}…` : words;
  return quote.trim() ? `${author.name}: «${quote.trim()}»` : author.name;
}
