import { createMessageDrafts, type MessageDraft } from '@/chat/createMessageDrafts';
import { createMessageSender, type MessageTransport } from '@/chat/createMessageSender';
import { toast } from '@/core/toast';

/** Where an answer goes and who gives it: settled when it is begun, whatever community is chosen later. */
export type AnswerTarget = {
  group_id: string;
  /** As it was called then: the settings may no longer know it. */
  groupName: string | undefined;
  post_id: number;
  /** None for a comment on the post itself. */
  comment?: { id: number; authorName: string };
};

export type Answer = MessageDraft<AnswerTarget>;

/** How answers travel from one screen. */
export type ReplyTransport = MessageTransport<AnswerTarget>;

const drafts = createMessageDrafts<AnswerTarget>('answers');

/** What is being answered, by the screen it is written on. */
export const {
  useDraft: useAnswer,
  read: readAnswer,
  change: changeAnswer,
  drop: dropAnswer,
  open: openAnswers,
} = drafts;

/** Answers that comment from now on; what is typed already stays. */
export const beginAnswer = (place: string, target: AnswerTarget) =>
  changeAnswer(place, { target, begunAt: Date.now() });

export const { send: sendAnswer, checkUnconfirmed: settleDoubt } = createMessageSender(drafts, {
  isSameTarget: (one, other) =>
    one.group_id === other.group_id &&
    one.post_id === other.post_id &&
    one.comment?.id === other.comment?.id,
  texts: {
    unknown:
      'Связь прервалась, и неизвестно, дошёл ли ответ. Отправьте ещё раз: второго такого не появится.',
    earlier: 'Прежний ответ всё-таки дошёл и стоит под записью. Нужен ли ещё и этот?',
    arrived: 'Ответ отправлен',
  },
  tellProblem: toast.error,
});
