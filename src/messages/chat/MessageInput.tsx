import { useEffect, useEffectEvent } from 'react';
import { ChatInput } from '@/chat/ChatInput';
import type { MessageTransport } from '@/chat/createMessageSender';
import type { Inbox } from '../data/inbox';
import {
  checkSentMessages,
  draftKey,
  editMessageDraft,
  type MessageTarget,
  sendMessageDraft,
  useIsSendingMessage,
  useMessageDraft,
} from './messageDrafts';
import { useMessageTransport } from './useMessageTransport';

const LONGEST = 4096;

type Props = {
  inbox: Inbox;
  peerId: number;
  /** The newest message of the community that the chat shows. */
  newestOwnId: number;
  onSent: () => void;
};

/** The field for the community's messages. */
export function MessageInput({ inbox, peerId, newestOwnId, onSent }: Props) {
  const target = { groupId: inbox.groupId, peerId };
  const chat = draftKey(target);
  const { text, problem } = useMessageDraft(chat);
  const isSending = useIsSendingMessage(chat);
  const { onArrived, ...requests } = useMessageTransport(inbox);
  const transport: MessageTransport<MessageTarget> = {
    ...requests,
    onArrived(message) {
      onArrived(message);
      onSent();
    },
  };
  const check = useEffectEvent(() => checkSentMessages(chat, transport));
  // biome-ignore lint/correctness/useExhaustiveDependencies: a message whose reply was lost may be the one that has just appeared.
  useEffect(() => void check(), [newestOwnId]);

  return (
    <ChatInput
      text={text}
      isSending={isSending}
      problem={problem}
      placeholder="Сообщение..."
      maxLength={LONGEST}
      sendLabel="Отправить сообщение"
      // Spaces alone don't count as text.
      onChange={(typed) => editMessageDraft(chat, { text: typed.trim() ? typed : '' })}
      onSend={() => void sendMessageDraft(chat, transport, target)}
    />
  );
}
