import { isCancel } from 'axios';
import { create } from 'zustand';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { isOutcomeUnknown, refusalStatus, replyOrLook } from '@/core/service/outcome';
import { VkApiError } from '@/core/service/vkProxy';
import {
  captureAccountSession,
  isAccountSessionCurrent,
  subscribeAccountSession,
} from '@/core/session/accountSession';
import { toast } from '@/core/toast';
import { generateUuidv7 } from '@/records/stamps';
import { createAnswerKeeper } from './createAnswerKeeper';

/** Where an answer goes and who gives it: settled when it is begun, whatever community is chosen later. */
export type AnswerTarget = {
  group_id: string;
  /** As it was called then: the settings may no longer know it. */
  groupName: string | undefined;
  post_id: number;
  /** None for a comment on the post itself. */
  comment?: { id: number; authorName: string };
};

/** One answer on its way; `guid` tells VK a repeat from a second one. */
type SentAnswer = AnswerTarget & { message: string; guid: string; sentAt: number };

export type Answer = {
  text: string;
  target?: AnswerTarget;
  /** When its target was chosen: the field takes the keyboard then. */
  begunAt?: number;
  isSending?: boolean;
  /** Nobody knows whether this one has arrived. */
  doubt?: SentAnswer;
};

/** How answers travel from one screen. */
export type AnswerWay = {
  send: (answer: SentAnswer) => Promise<unknown>;
  isThere: (answer: SentAnswer) => Promise<boolean>;
  /** One stands under its post now. */
  onArrived: (answer: SentAnswer) => void;
};

const NONE: Answer = { text: '' };
const UNKNOWN_TEXT =
  'Связь прервалась, и неизвестно, дошёл ли ответ. Отправьте ещё раз: второго такого не появится.';
const EARLIER_TEXT = 'Прежний ответ всё-таки дошёл и стоит под записью. Нужен ли ещё и этот?';

/** What is being answered, by the screen it is written on; it outlives the screen until it is sent or given up. */
const useAnswers = create<Record<string, Answer | undefined>>(() => ({}));

export const answerKeeper = createAnswerKeeper({
  read() {
    const left = Object.entries(useAnswers.getState()).flatMap(([place, answer]) => {
      if (!answer?.text.trim()) return [];
      const { text, target, doubt } = answer;
      return [[place, { text, target, doubt }]];
    });
    return left.length > 0 ? JSON.stringify(Object.fromEntries(left)) : null;
  },
  // What was begun meanwhile is newer.
  restore: (kept) => useAnswers.setState((begun) => ({ ...(kept as typeof begun), ...begun })),
});
subscribeAccountSession(() => useAnswers.setState({}, true));
useAnswers.subscribe(answerKeeper.touch);

export const useAnswer = (place: string): Answer => useAnswers((all) => all[place] ?? NONE);

export const readAnswer = (place: string): Answer => useAnswers.getState()[place] ?? NONE;

export function changeAnswer(place: string, change: Partial<Answer>) {
  useAnswers.setState({ [place]: { ...readAnswer(place), ...change } });
}

/** Answers that comment from now on; what is typed already stays. */
export const beginAnswer = (place: string, target: AnswerTarget) =>
  changeAnswer(place, { target, begunAt: Date.now() });

export const dropAnswer = (place: string) => useAnswers.setState({ [place]: undefined });

const isSame = (one: SentAnswer, other: Omit<SentAnswer, 'guid' | 'sentAt'>) =>
  one.message === other.message &&
  one.group_id === other.group_id &&
  one.post_id === other.post_id &&
  one.comment?.id === other.comment?.id;

/** What was in doubt when the app ended, or when its screen was left, is not offered again once it is there. */
export async function settleDoubt(place: string, way: AnswerWay) {
  const { doubt } = readAnswer(place);
  if (!doubt) return;
  const isStillOffered = () => {
    const { text, target, doubt: now, isSending } = readAnswer(place);
    return (
      now === doubt && !isSending && isSame(doubt, { ...doubt, ...target, message: text.trim() })
    );
  };
  if (!isStillOffered()) return;
  const isThere = await way.isThere(doubt).catch(() => false);
  if (isThere && isStillOffered()) finish(place, way, doubt);
}

function finish(place: string, way: AnswerWay, answer: SentAnswer) {
  dropAnswer(place);
  way.onArrived(answer);
  toast.success('Ответ отправлен');
}

const isRefused = (error: unknown) =>
  error instanceof VkApiError || refusalStatus(error) !== undefined;

/** Sends what is written there, once: what is in doubt is looked for before anything goes out again. */
export async function sendAnswer(place: string, way: AnswerWay, usual?: AnswerTarget) {
  const { text, target = usual, isSending, doubt } = readAnswer(place);
  const message = text.trim();
  if (!message || !target || isSending) return;
  const session = captureAccountSession();
  const isRepeat = doubt !== undefined && isSame(doubt, { ...target, message });
  const answer = isRepeat
    ? doubt
    : { ...target, message, guid: generateUuidv7(), sentAt: Date.now() };
  changeAnswer(place, { isSending: true });

  let isSent = false;
  try {
    const isEarlierThere = doubt !== undefined && (await way.isThere(doubt));
    if (isEarlierThere && !isRepeat) {
      changeAnswer(place, { isSending: false, doubt: undefined });
      way.onArrived(doubt);
      toast.info(EARLIER_TEXT);
      return;
    }
    if (!isEarlierThere) {
      isSent = true;
      // Should the app end now, the next start knows what to look for.
      changeAnswer(place, { doubt: answer });
      await answerKeeper.write();
      const look = async () => (await way.isThere(answer)) || undefined;
      await replyOrLook<unknown>(way.send(answer), look);
    }
  } catch (error) {
    if (!isAccountSessionCurrent(session)) return;
    // A gateway that gave up may still deliver it, so even one that was not found is looked for again.
    const left = isRefused(error) ? undefined : answer;
    changeAnswer(place, { isSending: false, doubt: isSent ? left : doubt });
    if (!isCancel(error)) {
      toast.error(isOutcomeUnknown(error) ? UNKNOWN_TEXT : extractErrorMessage(error));
    }
    return;
  }
  if (isAccountSessionCurrent(session)) finish(place, way, answer);
}
