import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent } from 'react';
import { ChatInput } from '@/chat/ChatInput';
import type { MessageTransport } from '@/chat/createMessageSender';
import { useActiveGroup } from '@/core/community/activeGroup';
import { findCommunity } from '@/core/community/communityIds';
import { toast } from '@/core/toast';
import { reloadConversations } from '@/messages/data/conversations';
import {
  getLoadedMessages,
  loadHistoryPage,
  reloadHistory,
  showMessage,
} from '@/messages/data/history';
import { serviceNow } from '@/records/serviceClock';
import { isGroupChat, type VkMessage } from '@/records/vk/vk';
import { useInSight } from '@/ui/layout/useInSight';
import { type Inbox, inboxNumber } from '../data/inbox';
import { draftKey, type MessageTarget, messageDrafts } from '../data/messageDrafts';

const LONGEST = 4096;

type Props = {
  inbox: Inbox;
  peerId: number;
  /** Of the person or community that is written to. */
  name: string;
  /** The newest message of the community that the chat shows. */
  newestOwnId: number;
  onSent: () => void;
};

/** The field for the community's messages. */
export function MessageInput({ inbox, peerId, name, newestOwnId, onSent }: Props) {
  const target = { groupId: inbox.groupId, peerId };
  const chat = draftKey(target);
  const { text, problem } = messageDrafts.useDraft(chat);
  const isSending = messageDrafts.useIsSending(chat);
  const transport = useMessageTransport(inbox);
  const isInSight = useInSight();
  const group = findCommunity(useActiveGroup().groups, inbox.groupId);
  const check = useEffectEvent(() => messageDrafts.checkUnconfirmed(chat, transport));
  // biome-ignore lint/correctness/useExhaustiveDependencies: a message whose reply was lost may be the one that has just appeared.
  useEffect(() => void check(), [newestOwnId]);

  async function send() {
    const failure = await messageDrafts.send(chat, transport, target);
    if (!failure) onSent();
    // The field shows it, if it is still there.
    else if (!isInSight()) toast.error(`${name}. ${failure}`);
  }

  return (
    <ChatInput
      text={text}
      isSending={isSending}
      problem={problem}
      placeholder="Сообщение..."
      maxLength={LONGEST}
      sendLabel="Отправить сообщение"
      // Spaces alone don't count as text.
      onChange={(typed) =>
        messageDrafts.change(chat, {
          text: typed.trim() ? typed : '',
          groupName: group?.display_name,
        })
      }
      onSend={() => void send()}
    />
  );
}

/** VK's largest page. */
const NEWEST = 200;

/**
 * Sends messages with a `random_id`: VK ignores a second message with the same one, and the app finds sent
 * messages by it.
 */
function useMessageTransport(inbox: Inbox): MessageTransport<MessageTarget> {
  const client = useQueryClient();
  return {
    async send({ peerId, message, guid }) {
      const random_id = Number(guid);
      const params = { peer_id: peerId, message, random_id };
      const id = await inbox.vk.call<number>('messages.send', params);
      // There it has another id, which comes with the reload.
      if (isGroupChat(peerId)) return;
      showMessage(client, inbox, {
        id,
        peer_id: peerId,
        from_id: -(await inboxNumber(client, inbox).catch(() => 0)),
        date: Math.floor(serviceNow() / 1000),
        out: 1,
        text: message,
        random_id,
        attachments: [],
        fwd_messages: [],
      });
    },
    async isThere({ peerId, guid }) {
      const isIt = ({ random_id, out }: VkMessage) => out === 1 && random_id === Number(guid);
      // An event may have brought the message although the reply to `send` was lost.
      if (getLoadedMessages(client, inbox, peerId).some(isIt)) return true;
      const { items } = await loadHistoryPage(inbox, peerId, 0, { count: NEWEST });
      const found = items.find(isIt);
      if (found) showMessage(client, inbox, found);
      return found !== undefined;
    },
    reload({ peerId }) {
      void reloadHistory(client, inbox, peerId);
      reloadConversations(client, inbox, { peerId, hasNewMessage: true });
    },
  };
}
