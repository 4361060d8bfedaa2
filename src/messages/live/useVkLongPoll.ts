import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent } from 'react';
import { AppState } from 'react-native';
import { showLocalNotification } from '@/core/push/showLocalNotification';
import { VkMessageSchema } from '@/records/vk/vk';
import { getVisibleText } from '@/text/parseContentText';
import { reloadConversations } from '../data/conversations';
import { reloadHistory } from '../data/history';
import { type Inbox, inboxNumber } from '../data/inbox';
import { type VkEvent, VkLongPoll } from './VkLongPoll';

/** How often everything is refetched while the long poll has no connection. */
const LOOK_MS = 30_000;

type Options = {
  /** Shown in the notifications. */
  groupName: string;
  notifyMessages: boolean;
};

/** Keeps a community's conversations and its open chat up to date while the calling screen is there. */
export function useVkLongPoll(inbox: Inbox, { groupName, notifyMessages }: Options) {
  const client = useQueryClient();

  const reloadAll = useEffectEvent(() => {
    reloadConversations(client, inbox);
    void reloadHistory(client, inbox);
  });

  const handle = useEffectEvent(async ({ type, object }: VkEvent, isBound: () => boolean) => {
    if (type === 'message_read') {
      const { peer_id } = (object ?? {}) as { peer_id?: number };
      reloadConversations(client, inbox, { peerId: peer_id });
    }
    // For a message of the community `object` is the message itself.
    const isAnswer = type === 'message_reply';
    if (type !== 'message_new' && !isAnswer) return;
    const sent = isAnswer ? object : (object as { message?: unknown } | undefined)?.message;
    const { data: message } = VkMessageSchema.safeParse(sent);
    if (!message) return;
    void reloadHistory(client, inbox, message.peer_id);
    reloadConversations(client, inbox, { peerId: message.peer_id, hasNewMessage: true });
    if (isAnswer || message.out === 1 || !notifyMessages) return;
    await showLocalNotification(
      groupName ? `Сообщение — ${groupName}` : 'Новое сообщение',
      getVisibleText(message.text) || 'Вложение',
      {
        type: 'community_message',
        group_id: String(await inboxNumber(client, inbox)),
        peer_id: message.peer_id,
      },
      isBound,
    );
  });

  const { groupId, vk } = inbox;
  useEffect(() => {
    let isAlive = true;
    const poll = new VkLongPoll(vk, () => inboxNumber(client, { groupId, vk }));
    void poll.start({
      onGap: () => reloadAll(),
      onEvents: (events) => {
        for (const event of events) if (isAlive) void handle(event, () => isAlive);
      },
    });
    const timer = setInterval(() => {
      if (!poll.isConnected && AppState.currentState === 'active') reloadAll();
    }, LOOK_MS);
    return () => {
      isAlive = false;
      poll.stop();
      clearInterval(timer);
    };
  }, [client, groupId, vk]);
}
