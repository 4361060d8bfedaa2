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
import { quoteText } from '@/text/quoteText';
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

/** How a message has fared. One that is "missing" isn't in the chat, but after a gateway's timeout it can still arrive. */
type Delivery =
  { outcome: 'arrived' } | { outcome: 'refused' | 'missing' | 'unknown'; error: unknown };

async function findArrived<Target>(
  { isThere }: MessageTransport<Target>,
  messages: SentMessage<Target>[],
): Promise<SentMessage<Target> | undefined> {
  for (const message of messages) if (await isThere(message)) return message;
  return undefined;
}

/** Sends a message, and looks for it in the chat unless there is a clear reply. */
async function deliver<Target>(
  transport: MessageTransport<Target>,
  sent: SentMessage<Target>,
): Promise<Delivery> {
  let isMissing = false;
  const findSent = async () => {
    isMissing = !(await transport.isThere(sent));
    return isMissing ? undefined : true;
  };
  const isUncertain = (error: unknown) => !wasRefused(error);
  try {
    await verifyWrite<unknown>(transport.send(sent), findSent, { isUncertain });
    return { outcome: 'arrived' };
  } catch (error) {
    if (wasRefused(error)) return { outcome: 'refused', error };
    return { outcome: isMissing ? 'missing' : 'unknown', error };
  }
}

/** Sends each draft exactly once: first it looks for the messages whose outcome is still unknown. */
export function createMessageSender<Target extends object>(
  drafts: MessageDrafts<Target>,
  { isSameTarget, texts, tellProblem, newGuid = generateUuidv7 }: SenderOptions<Target>,
) {
  type Sent = SentMessage<Target>;
  type Transport = MessageTransport<Target>;
  const isRepeat = (sent: Sent, target: Target, message: string) =>
    sent.message === message && isSameTarget(sent, target);

  /** `when` follows the news of a message that the user no longer waits for. */
  function finish(chat: string, { reload }: Transport, sent: Sent, when = '') {
    if (drafts.read(chat).text.trim() === sent.message) drafts.drop(chat);
    else drafts.change(chat, { isSending: false, unconfirmed: undefined, refused: undefined });
    reload(sent);
    if (texts.arrived) toast.success(texts.arrived + when);
  }

  /** Leaves it to the user whether the draft is still needed, now that an earlier message has arrived after all. */
  function stopForEarlier(chat: string, { reload }: Transport, earlier: Sent) {
    const unconfirmed = drafts.read(chat).unconfirmed?.filter((each) => each !== earlier);
    // The earlier one may have been refused before: the same text is a new message from now on.
    drafts.change(chat, { isSending: false, unconfirmed, refused: undefined });
    reload(earlier);
    toast.info(texts.earlier);
  }

  function fail(chat: string, error: unknown, mayHaveArrived: boolean) {
    drafts.change(chat, { isSending: false });
    if (isCancel(error)) return;
    const reason = [texts.failed, extractErrorMessage(error)].filter(Boolean).join('. ');
    const problem = mayHaveArrived ? texts.unknown : reason;
    drafts.change(chat, { problem });
    tellProblem?.(problem);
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
      if (!isThere || findOffered() !== offered) return;
      finish(chat, transport, offered, ` ещё в прошлый раз: ${quoteText(offered.message)}`);
    },

    /** `usual` is the target of a draft that names none. */
    async send(chat: string, transport: Transport, usual?: Target) {
      const { text, target = usual, isSending, unconfirmed = [], refused = [] } = drafts.read(chat);
      const message = text.trim();
      if (!message || !target || isSending) return;
      const session = captureAccountSession();
      const isThis = (each: Sent) => isRepeat(each, target, message);
      const repeated = unconfirmed.find(isThis);
      const others = unconfirmed.filter((each) => each !== repeated);
      const sent: Sent = repeated ??
        refused.find(isThis) ?? { ...target, message, guid: newGuid() };
      drafts.change(chat, { isSending: true, problem: undefined });

      let arrived: Sent | undefined;
      try {
        arrived = await findArrived(transport, repeated ? [...others, repeated] : others);
        if (!arrived) {
          if (!repeated) sent.known = await transport.findAlike?.(sent);
          // Stored first, so that the next start can look for the message if the app is killed now.
          drafts.change(chat, { unconfirmed: [...others, sent] });
          await drafts.flush();
        }
        assertAccountSession(session);
      } catch (error) {
        if (!isAccountSessionCurrent(session)) return;
        // Nothing has gone out this time.
        drafts.change(chat, { unconfirmed });
        return fail(chat, error, unconfirmed.length > 0);
      }
      if (arrived && arrived === repeated) return finish(chat, transport, arrived);
      if (arrived) return stopForEarlier(chat, transport, arrived);

      const delivery = await deliver(transport, sent);
      if (!isAccountSessionCurrent(session)) return;
      if (delivery.outcome === 'arrived') return finish(chat, transport, sent);
      if (delivery.outcome === 'refused') {
        drafts.change(chat, { unconfirmed, refused: [...new Set([...refused, sent])] });
      }
      transport.reload(sent);
      fail(chat, delivery.error, delivery.outcome === 'unknown');
    },
  };
}
