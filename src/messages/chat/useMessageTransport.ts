import { useQueryClient } from '@tanstack/react-query';
import type { MessageTransport } from '@/chat/createMessageSender';
import { serviceNow } from '@/records/serviceClock';
import { isGroupChat, type VkMessage } from '@/records/vk/vk';
import { reloadConversations } from '../data/conversations';
import { getLoadedMessages, loadHistoryPage, reloadHistory, showMessage } from '../data/history';
import { type Inbox, inboxNumber } from '../data/inbox';
import type { MessageTarget } from '../data/messageDrafts';

/** VK's largest page. */
const NEWEST = 200;

/**
 * Sends messages with a `random_id`: VK ignores a second message with the same one, and the app finds sent
 * messages by it.
 */
export function useMessageTransport(inbox: Inbox): MessageTransport<MessageTarget> {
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
