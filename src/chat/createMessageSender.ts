import { isCancel } from 'axios';
import { verifyWrite, wasRefused } from '@/core/api/writeOutcome';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import {
  assertAccountSession,
  captureAccountSession,
  isAccountSessionCurrent,
} from '@/core/session/accountSession';
import { toast } from '@/core/toast';
import { generateUuidv7 } from '@/records/idsAndTimes';
import type { MessageDrafts, SentMessage } from './createMessageDrafts';

/** Sends the messages of one screen. */
export type MessageTransport<Target> = {
  send: (message: SentMessage<Target>) => Promise<unknown>;
  /** Whether the message is in the chat. Called after a lost reply, and before another message is sent. */
  isThere: (message: SentMessage<Target>) => Promise<boolean>;
  /**
   * For a chat that doesn't show the `guid`: ids of the messages that look like this one. `isThere` leaves out
   * those that are `known` from before the first attempt, such as an earlier "Thank you".
   */
  findAlike?: (message: SentMessage<Target>) => Promise<readonly (number | string)[]>;
  /** Called however the message was sent: it was refused, has arrived, or may have. */
  reload: (message: SentMessage<Target>) => void;
};

export type SenderOptions<Target> = {
  isSameTarget: (one: Target, other: Target) => boolean;
  texts: {
    /** The outcome is unknown: the message may have arrived. */
    unknown: string;
    /** An earlier message has arrived after all, while the field holds another one. */
    earlier: string;
    /** Precedes the reason for which a message was rejected. */
    failed?: string;
    /** Left out where the chat itself shows the sent message. */
    arrived?: string;
  };
  /** For a screen that doesn't show the draft's `problem`. */
  tellProblem?: (text: string) => void;
  newGuid?: () => string;
};

/** Sends each draft exactly once: first it looks for the messages whose outcome is still unknown. */
export function createMessageSender<Target extends object>(
  drafts: MessageDrafts<Target>,
  { isSameTarget, texts, tellProblem, newGuid = generateUuidv7 }: SenderOptions<Target>,
) {
  type Sent = SentMessage<Target>;
  type Transport = MessageTransport<Target>;
  const isRepeat = (sent: Sent, target: Target, message: string) =>
    sent.message === message && isSameTarget(sent, target);

  function finish(chat: string, { reload }: Transport, sent: Sent) {
    if (drafts.read(chat).text.trim() === sent.message) drafts.drop(chat);
    else drafts.change(chat, { isSending: false, unconfirmed: undefined, refused: undefined });
    reload(sent);
    if (texts.arrived) toast.success(texts.arrived);
  }

  return {
    /**
     * Deletes a draft that has arrived after all, although the app or its screen was closed before the reply.
     */
    async checkUnconfirmed(chat: string, transport: Transport) {
      const findOffered = () => {
        const { text, target, unconfirmed, isSending } = drafts.read(chat);
        if (isSending) return undefined;
        return unconfirmed?.find((sent) => isRepeat(sent, target ?? sent, text.trim()));
      };
      const offered = findOffered();
      if (!offered) return;
      const isThere = await transport.isThere(offered).catch(() => false);
      if (isThere && findOffered() === offered) finish(chat, transport, offered);
    },

    /** `usual` is the target of a draft that names none. */
    async send(chat: string, transport: Transport, usual?: Target) {
      const draft = drafts.read(chat);
      const { text, target = usual, isSending, unconfirmed = [], refused = [] } = draft;
      const message = text.trim();
      if (!message || !target || isSending) return;
      const session = captureAccountSession();
      const isThis = (sent: Sent) => isRepeat(sent, target, message);
      const repeated = unconfirmed.find(isThis);
      const sent: Sent = repeated ??
        refused.find(isThis) ?? { ...target, message, guid: newGuid() };
      const others = unconfirmed.filter((each) => each !== repeated);
      drafts.change(chat, { isSending: true, problem: undefined });

      let left = unconfirmed;
      let isOut = false;
      let isMissing = false;
      try {
        for (const earlier of others) {
          if (!(await transport.isThere(earlier))) continue;
          left = left.filter((each) => each !== earlier);
          // It may have been refused before: the same text is a new message from now on.
          drafts.change(chat, { isSending: false, unconfirmed: left, refused: undefined });
          transport.reload(earlier);
          toast.info(texts.earlier);
          return;
        }
        if (!repeated) sent.known = await transport.findAlike?.(sent);
        if (!repeated || !(await transport.isThere(repeated))) {
          left = [...others, sent];
          // Stored first, so that the next start can look for the message if the app is killed now.
          drafts.change(chat, { unconfirmed: left });
          await drafts.flush();
          assertAccountSession(session);
          isOut = true;
          const verify = async () => {
            const isThere = await transport.isThere(sent);
            isMissing = !isThere;
            return isThere || undefined;
          };
          await verifyWrite<unknown>(transport.send(sent), verify, {
            isUncertain: (error) => !wasRefused(error),
          });
        }
      } catch (error) {
        if (!isAccountSessionCurrent(session)) return;
        // After a gateway's timeout a message that is missing now can still arrive, so it stays unconfirmed.
        if (!isOut || wasRefused(error)) left = unconfirmed;
        if (isOut && wasRefused(error) && !refused.includes(sent)) {
          drafts.change(chat, { refused: [...refused, sent] });
        }
        drafts.change(chat, { isSending: false, unconfirmed: left });
        if (isOut) transport.reload(sent);
        if (isCancel(error)) return;
        const isUnknown = !wasRefused(error) && !isMissing && (isOut || unconfirmed.length > 0);
        const reason = extractErrorMessage(error);
        const problem = isUnknown
          ? texts.unknown
          : [texts.failed, reason].filter(Boolean).join('. ');
        drafts.change(chat, { problem });
        tellProblem?.(problem);
        return;
      }
      if (isAccountSessionCurrent(session)) finish(chat, transport, sent);
    },
  };
}
