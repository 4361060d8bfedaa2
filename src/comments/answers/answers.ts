import { createMessageDrafts, type MessageDraft } from '@/chat/createMessageDrafts';
import type { MessageTransport } from '@/chat/createMessageSender';
import { createTextSender } from '@/chat/createTextSender';
import { toast } from '@/core/toast';
import { copyTextOfDeletedRecord } from '@/drafts/copyTextOfDeletedRecord';

/** What is answered, and by which community. Fixed when the answer is begun, even if the user then switches. */
export type AnswerTarget = {
  group_id: string;
  /** Stored because the community may be removed from the settings meanwhile. */
  groupName: string | undefined;
  post_id: number;
  /** Missing for a comment on the post itself. */
  comment?: { id: number; authorName: string };
};

export type Answer = MessageDraft<AnswerTarget>;

/** Sends the answers of one screen. */
export type ReplyTransport = MessageTransport<AnswerTarget>;

/** The answers that are typed and sent. Each screen has one, by its draft key. */
export const answers = createTextSender(createMessageDrafts<AnswerTarget>('answers'), {
  isSameTarget: (one, other) =>
    one.group_id === other.group_id &&
    one.post_id === other.post_id &&
    one.comment?.id === other.comment?.id,
  texts: {
    unknown:
      'Связь прервалась, и неизвестно, дошёл ли ответ. Отправьте ещё раз: второго такого не появится.',
    earlier: 'Прежний ответ всё-таки дошёл. Новый не отправлен: если он нужен, отправьте ещё раз',
    failed: 'Ответ не отправлен',
    arrived: 'Ответ отправлен',
  },
  tellProblem: toast.error,
});

/** Chooses the comment to answer. The typed text stays. */
export const beginAnswer = (draftKey: string, target: AnswerTarget) =>
  answers.change(draftKey, { target, begunAt: Date.now() });

/**
 * For a post that is gone, with which its half-typed answer would vanish: the answer is copied to the clipboard.
 * Resolves with whether there was one, and the user was told.
 */
export async function copyAnswerOfDeletedPost(postKey: string): Promise<boolean> {
  await answers.open();
  const text = answers.take(postKey);
  if (!text) return false;
  await copyTextOfDeletedRecord('Запись удалена', text, 'другой ответ');
  return true;
}
