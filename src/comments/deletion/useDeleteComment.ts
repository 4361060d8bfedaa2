/*
 * Runs a comment's deletion from the request to the message the user sees, in two ways: deletion
 * alone, or deletion with a ban of the author. Both go through one inner step that gives
 * deleteComment the request and a check that asks VK, and then refreshes the lists. The way with a
 * ban first lets the user confirm, then deletes, then makes sure that the ban stands. A failure
 * ends in an alert or a toast rather than in a rejected promise, and the boolean result tells the
 * caller whether a retry makes sense.
 */
import { useQueryClient } from '@tanstack/react-query';
import { AxiosError, isAxiosError, isCancel } from 'axios';
import { askUntilAnswered, isOutcomeUnknown } from '@/core/api/writeOutcome';
import { useActiveGroup } from '@/core/community/activeGroup';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { getFailureText, tellError } from '@/core/errors/tellError';
import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';
import { toast } from '@/core/toast';
import { ban, confirmNewBan, findBan, NO_VK_KEY_TEXT } from '@/guard/data/bans';
import { isForTerm, termLabel, untilLabel } from '@/guard/data/banTerms';
import { type BannedComment, deleteAndBan, NoOutcomeError } from '@/guard/data/deleteAndBan';
import { isDeletion } from '@/guard/data/guardEvents';
import { GROUP_KEY } from '@/guard/data/guardPaths';
import { showAlert } from '@/platform/dialogs/alert';
import type { BanTerm, GuardEvent } from '@/records/settings/guard';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { refetchComments } from '../refetchComments';
import { deleteComment, getCommentKey } from './deletedComments';
import { isCommentGone } from './isCommentGone';

const UNKNOWN_TEXT =
  'Связь прервалась, и неизвестно, удалён ли комментарий и заблокирован ли автор. Нажмите ещё раз: второй блокировки не будет.';

/** The service has replied, but has not deleted the comment. It may be gone all the same, so VK is asked. */
class NotDeleted extends AxiosError {}

/** Deletes comments, with or without a ban of their author, and shows the outcome. */
export function useDeleteComment() {
  const client = useQueryClient();
  const vk = useAdminVkApi();
  const { nameIfElsewhere } = useActiveGroup();

  // The same key marks the deletion and is taken apart again by isCommentGone, so it has to come
  // from getCommentKey. The check throws without a VK key because it then has no way to tell
  // whether the comment is gone.
  async function remove(owner: string | number, id: number, send: () => Promise<unknown>) {
    const mark = getCommentKey(owner, id);
    try {
      await deleteComment(mark, send, async () => {
        if (!vk) throw new Error(NO_VK_KEY_TEXT);
        return isCommentGone(client, vk, mark);
      });
    } finally {
      // This runs after a failure too, since a request that failed may still have deleted the
      // comment.
      refetchComments(client);
    }
  }

  /** That a comment is gone doesn't prove that its author is banned: a colleague may have deleted it. */
  async function ensureBan({ gid, fromId }: BannedComment, term: BanTerm) {
    if (!vk) throw new Error(NO_VK_KEY_TEXT);
    const target = { client, vk, gid, ownerId: fromId };
    // The ban is looked up before a new one is placed. One that already fits the term is just
    // reported with its end date, so pressing again after a lost reply doesn't ban twice.
    const found = await askUntilAnswered(() => findBan(target));
    const isDone = found && isForTerm(found.end_date, term);
    return isDone ? untilLabel(found.end_date) : ban(target, { term });
  }

  return {
    async deleteOnly(owner: string | number, id: number, send: () => Promise<unknown>) {
      try {
        await remove(owner, id, send);
        toast.success(nameIfElsewhere('Комментарий удалён', String(owner).replace(/^-/, '')));
      } catch (error) {
        tellError(error, 'Не удалось удалить комментарий');
      }
    },

    /** Resolves with false when the user can retry. */
    async deleteAndBan(
      owner: string | number,
      comment: BannedComment,
      term: BanTerm,
    ): Promise<boolean> {
      const session = captureAccountSession();
      let event: GuardEvent | undefined;
      try {
        const { gid, fromId: ownerId } = comment;
        // This comes before the deletion, so a user who backs out here has lost nothing: the catch
        // below stays silent on a cancellation and returns false.
        if (vk) await confirmNewBan({ client, vk, gid, ownerId }, term);
        await remove(owner, comment.commentId, async () => {
          event = await deleteAndBan(comment, term);
          // The event is stored before the throw because the catch reads its error text from
          // there.
          if (!isDeletion(event)) throw new NotDeleted();
        });
      } catch (error) {
        if (error instanceof NotDeleted) {
          showAlert('Не получилось', event?.error ?? 'Сервер ответил неожиданно.');
          // The service has given a definite answer, so the user isn't offered a retry.
          return true;
        }
        // Nothing was sent if the journal, which is loaded first, has failed to load.
        const isUnsent = isAxiosError(error) && error.config?.method === 'get';
        // A failed GET counts as unsent even if its outcome is unknown, so it gets the plain error
        // text and not the warning that the comment may be gone.
        const isUnknown = error instanceof NoOutcomeError || isOutcomeUnknown(error);
        if (isUnknown && !isUnsent) showAlert('Нет ответа', UNKNOWN_TEXT);
        else if (!isCancel(error)) showAlert('Не получилось', extractErrorMessage(error));
        return false;
      } finally {
        void client.invalidateQueries({ queryKey: GROUP_KEY(comment.gid) });
      }
      // The event is still undefined if the request failed but the deletion was confirmed
      // otherwise. That case goes on to ensureBan below.
      if (event?.action === 'deleted') {
        showAlert('Комментарий удалён', event.error ?? 'Автор не заблокирован.');
        return true;
      }
      try {
        const phrase =
          event?.action === 'deleted_banned'
            ? termLabel(event.ban_term) || termLabel(term)
            : await ensureBan(comment, term);
        const done = `Комментарий удалён, автор заблокирован ${phrase}`;
        toast.success(nameIfElsewhere(done, comment.gid));
        return true;
      } catch (error) {
        if (!isCancel(error)) {
          // The comment is gone by now, so the title says so, and false lets the user try the ban
          // again.
          showAlert('Комментарий удалён', getFailureText(error, 'Автор не заблокирован'));
          return false;
        }
        // The user has left a colleague's ban as it is.
        if (isAccountSessionCurrent(session)) toast.success('Комментарий удалён');
        return true;
      }
    },
  };
}
