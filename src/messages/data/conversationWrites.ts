import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import { VkApiError } from '@/core/api/VkApiError';
import { verifyWrite } from '@/core/api/writeOutcome';
import { tellError } from '@/core/errors/tellError';
import { reloadConversations, showImportant } from './conversations';
import { loadHistoryPage, reloadHistory } from './history';
import type { Inbox } from './inbox';

/** VK's error code for an unknown method. */
const UNKNOWN_METHOD = 3;
const isUnknownMethod = (error: unknown) =>
  error instanceof VkApiError && error.code === UNKNOWN_METHOD;

type Reading = {
  peerId: number;
  /** The id of the newest message that was seen; without it the whole conversation is marked. */
  startMessageId?: number;
  isStillWanted?: () => boolean;
};

/** Marks messages read, for all administrators and for VK's count of unread conversations. */
export async function markRead(
  client: QueryClient,
  inbox: Inbox,
  { peerId, startMessageId, isStillWanted }: Reading,
) {
  const params = { peer_id: peerId, ...(startMessageId && { start_message_id: startMessageId }) };
  await inbox.vk.call('messages.markAsRead', params, { isStillWanted });
  reloadConversations(client, inbox, { peerId });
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

/** `newestId` is the last message that the user knows of. */
const clearHistory = (inbox: Inbox, peer_id: number, newestId = Number.POSITIVE_INFINITY) =>
  verifyWrite(inbox.vk.call<unknown>('messages.deleteConversation', { peer_id }), async () => {
    const { items } = await loadHistoryPage(inbox, peer_id, 0);
    // The customer may have written again. Another attempt would delete that unread.
    return items.every(({ id }) => id > newestId) || undefined;
  });

/**
 * Writes that concern a whole conversation. Each shows its own failure and resolves with whether it has
 * succeeded.
 */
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
      // Also after a failure, whose outcome may be unknown.
      reloadConversations(client, inbox, { peerId });
      void reloadHistory(client, inbox, peerId);
    }
  }
  return {
    markRead: (peerId: number) => run(markRead(client, inbox, { peerId }), peerId),
    markUnread: (peerId: number) => run(markUnread(inbox, peerId), peerId),
    markImportant: (peerId: number, isImportant: boolean) =>
      run(markImportant(client, inbox, peerId, isImportant), peerId),
    clearHistory: (peerId: number, newestId?: number) =>
      run(clearHistory(inbox, peerId, newestId), peerId),
  };
}
