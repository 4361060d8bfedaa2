import { useQueryClient } from '@tanstack/react-query';
import { isAxiosError, isCancel } from 'axios';
import { isOutcomeUnknown } from '@/core/api/writeOutcome';
import { useActiveGroup } from '@/core/community/activeGroup';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { showAlert } from '@/platform/dialogs/alert';
import type { BanTerm, GuardEvent } from '@/records/settings/guard';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { findBan } from '../ban/bans';
import { termLabel, untilLabel } from '../ban/banTerms';
import { type BannedComment, deleteAndBan, NoOutcomeError } from '../ban/deleteAndBan';
import { isDeletion } from '../ban/guardEvents';
import { GROUP_KEY } from '../ban/guardPaths';
import { refetchComments } from '../refetchComments';
import { deleteComment, getCommentKey } from './deletedComments';
import { isCommentGone } from './isCommentGone';

const BAN_UNKNOWN_TEXT =
  'Связь прервалась, и неизвестно, заблокирован ли автор. Посмотрите в «Модераторе», в чёрном списке.';
const UNKNOWN_TEXT =
  'Связь прервалась, и неизвестно, удалён ли комментарий и заблокирован ли автор. Нажмите ещё раз: второй блокировки не будет.';

/** The service has replied, but has not deleted the comment. */
class NotDeleted extends Error {}

/** Deletes comments, with or without a ban of their author, and shows the outcome. */
export function useDeleteComment() {
  const client = useQueryClient();
  const vk = useAdminVkApi();
  const { nameIfElsewhere } = useActiveGroup();

  async function remove(owner: string | number, id: number, send: () => Promise<unknown>) {
    const mark = getCommentKey(owner, id);
    try {
      await deleteComment(
        mark,
        send,
        async () => vk !== undefined && isCommentGone(client, vk, mark),
      );
    } finally {
      refetchComments(client);
    }
  }

  /**
   * Asks VK for the ban after a lost reply, since a missing comment doesn't prove that its author was banned
   * too.
   */
  async function findBanPhrase({ gid, fromId }: BannedComment) {
    const ban = vk && (await findBan({ client, vk, gid, ownerId: fromId }).catch(() => null));
    return ban ? untilLabel(ban.end_date) : undefined;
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
      let event: GuardEvent | undefined;
      try {
        await remove(owner, comment.commentId, async () => {
          event = await deleteAndBan(comment, term);
          if (!isDeletion(event)) throw new NotDeleted();
        });
        if (event?.action === 'deleted') {
          showAlert('Комментарий удалён', event.error ?? 'Автор не заблокирован.');
          return true;
        }
        const phrase = event
          ? termLabel(event.ban_term) || termLabel(term)
          : await findBanPhrase(comment);
        if (phrase) {
          const done = `Комментарий удалён, автор заблокирован ${phrase}`;
          toast.success(nameIfElsewhere(done, comment.gid));
        } else showAlert('Комментарий удалён', BAN_UNKNOWN_TEXT);
        return true;
      } catch (error) {
        if (error instanceof NotDeleted) {
          showAlert('Не получилось', event?.error ?? 'Сервер ответил неожиданно.');
          return true;
        }
        // Nothing was sent if the journal, which is loaded first, has failed to load.
        const isUnsent = isAxiosError(error) && error.config?.method === 'get';
        const isUnknown = error instanceof NoOutcomeError || isOutcomeUnknown(error);
        if (isUnknown && !isUnsent) showAlert('Нет ответа', UNKNOWN_TEXT);
        else if (!isCancel(error)) showAlert('Не получилось', extractErrorMessage(error));
        return false;
      } finally {
        void client.invalidateQueries({ queryKey: GROUP_KEY(comment.gid) });
      }
    },
  };
}
