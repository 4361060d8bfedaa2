import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import { verifyWrite } from '@/core/api/outcome';
import { VkApiError } from '@/core/api/VkApiError';
import { tellError } from '@/core/errors/tellError';
import { reloadConversations, showImportant } from './conversations';
import { loadHistoryPage, reloadHistory } from './history';
import type { Inbox } from './inbox';

/** VK's code for a method that it doesn't have. */
const UNKNOWN_METHOD = 3;
const isUnknownMethod = (error: unknown) =>
  error instanceof VkApiError && error.code === UNKNOWN_METHOD;

type Reading = {
  peerId: number;
  /** The newest message that was seen; none for all of the conversation. */
  startMessageId?: number;
  isStillWanted?: () => boolean;
};

/** Marks messages read for every administrator, and for VK's count of unanswered people. */
export async function markRead(
  client: QueryClient,
  inbox: Inbox,
  { peerId, startMessageId, isStillWanted }: Reading,
) {
  const params = { peer_id: peerId, ...(startMessageId && { start_message_id: startMessageId }) };
  await inbox.vk.call('messages.markAsRead', params, { isStillWanted });
  void reloadConversations(client, inbox);
}

async function markUnread(inbox: Inbox, peer_id: number) {
  try {
    await inbox.vk.call('messages.markAsUnreadConversation', { peer_id });
  } catch (error) {
    throw isUnknownMethod(error)
      ? new Error('ВКонтакте не даёт приложениям отмечать диалоги непрочитанными')
      : error;
  }
}

async function markImportant(
  client: QueryClient,
  inbox: Inbox,
  peer_id: number,
  isImportant: boolean,
) {
  const { vk } = inbox;
  const params = { peer_id, important: isImportant ? 1 : 0 };
  await vk.call('messages.markAsImportantDialog', params).catch((error) => {
    if (!isUnknownMethod(error)) throw error;
    return vk.call('messages.markAsImportantConversation', params);
  });
  await showImportant(client, inbox, peer_id, isImportant);
}

const clearHistory = (inbox: Inbox, peer_id: number) =>
  verifyWrite(inbox.vk.call<unknown>('messages.deleteConversation', { peer_id }), async () =>
    (await loadHistoryPage(inbox, peer_id, 0)).total === 0 ? true : undefined,
  );

/** What is done to a whole conversation. Each tells its own failure and resolves to whether it was done. */
export function useConversationWrites(inbox: Inbox) {
  const client = useQueryClient();
  async function run(write: Promise<unknown>, peerId: number) {
    try {
      await write;
      return true;
    } catch (error) {
      tellError(error);
      return false;
    } finally {
      // After a failure too: nobody may know what became of it.
      void reloadConversations(client, inbox);
      void reloadHistory(client, inbox, peerId);
    }
  }
  return {
    markRead: (peerId: number) => run(markRead(client, inbox, { peerId }), peerId),
    markUnread: (peerId: number) => run(markUnread(inbox, peerId), peerId),
    markImportant: (peerId: number, isImportant: boolean) =>
      run(markImportant(client, inbox, peerId, isImportant), peerId),
    clearHistory: (peerId: number) => run(clearHistory(inbox, peerId), peerId),
  };
}
