import {
  type QueryClient,
  useMutation,
  useMutationState,
  useQueryClient,
} from '@tanstack/react-query';
import { confirmUnchanged } from '@/core/api/confirmUnchanged';
import { VkApiError } from '@/core/api/VkApiError';
import { isOutcomeUnknown, verifyWrite } from '@/core/api/writeOutcome';
import { tellError } from '@/core/errors/tellError';
import { isGroupChat } from '@/records/vk/vk';
import { showConfirm } from '@/ui/showConfirm';
import {
  type ConversationItem,
  findConversation,
  isUnread,
  reloadConversations,
  showImportant,
} from './conversations';
import { loadHistoryPage, reloadHistory } from './history';
import type { Inbox } from './inbox';
import type { Peer } from './peer';

/** VK's error code for an unknown method. */
const UNKNOWN_METHOD = 3;
const isUnknownMethod = (error: unknown) =>
  error instanceof VkApiError && error.code === UNKNOWN_METHOD;

type Reading = {
  peerId: number;
  /** The id of the newest message that was seen. */
  startMessageId: number;
  isStillWanted: () => boolean;
};

/** Marks the messages read that the user has seen, for all administrators and for VK's count of unread conversations. */
export async function markSeen(
  client: QueryClient,
  inbox: Inbox,
  { peerId, startMessageId, isStillWanted }: Reading,
) {
  const params = isGroupChat(peerId)
    ? { peer_id: peerId, up_to_cmid: startMessageId }
    : { peer_id: peerId, start_message_id: startMessageId };
  await inbox.vk.call('messages.markAsRead', params, { isStillWanted }).catch((error) => {
    // The reload shows what has become of it.
    if (!isOutcomeUnknown(error)) throw error;
  });
  reloadConversations(client, inbox, { peerId });
}

type Conversation = ConversationItem['conversation'];

/** Waits for a change of a conversation. After a lost reply VK's own record tells whether it is in the wanted state. */
const verifyState = (
  change: Promise<unknown>,
  inbox: Inbox,
  peerId: number,
  isWanted: (conversation: Conversation) => boolean,
) =>
  verifyWrite(change, async () => {
    const found = await findConversation(inbox, peerId);
    return (found && isWanted(found.conversation)) || undefined;
  });

const markRead = (inbox: Inbox, peer_id: number) =>
  verifyState(
    inbox.vk.call('messages.markAsRead', { peer_id }),
    inbox,
    peer_id,
    (conversation) => !isUnread(conversation),
  );

async function markUnread(inbox: Inbox, peer_id: number) {
  const change = inbox.vk.call('messages.markAsUnreadConversation', { peer_id });
  try {
    await verifyState(change, inbox, peer_id, isUnread);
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
  const change = vk.call('messages.markAsImportantDialog', params).catch((error) => {
    if (!isUnknownMethod(error)) throw error;
    return vk.call('messages.markAsImportantConversation', params);
  });
  await verifyState(change, inbox, peer_id, ({ important }) => important === isImportant);
  showImportant(client, inbox, peer_id, isImportant);
}

/** `seenId` is the last message that the user knows of; a newer one goes only after a question. */
async function clearHistory(inbox: Inbox, peer_id: number, seenId = Number.POSITIVE_INFINITY) {
  const loadIds = async () =>
    (await loadHistoryPage(inbox, peer_id, 0)).items.map((message) => message.id);
  const newestId = await confirmUnchanged(
    async () => Math.max(...(await loadIds())),
    (id) => id <= seenId,
    () =>
      showConfirm({
        title: 'Появилось новое сообщение',
        message: 'Оно удалится вместе со всей перепиской.',
        yes: 'Очистить',
        isDestructive: true,
      }),
  );
  await verifyWrite(
    inbox.vk.call<unknown>('messages.deleteConversation', { peer_id }),
    // The customer may have written again. Another attempt would delete that unread.
    async () => (await loadIds()).every((id) => id > newestId) || undefined,
  );
}

/** Whom the community talks to; the name stands in the message about a failure. */
type Person = Pick<Peer, 'id' | 'name'>;

type Clearing = { peer: Person; newestId?: number };
const clearingKey = ({ groupId }: Inbox) => ['clear-history', groupId];

/** Stands beside a person's name meanwhile. */
export const CLEARING = 'Очищаем историю…';

/** The people whose history is being deleted, also when that was begun on another screen. */
export const useClearing = (inbox: Inbox) =>
  useMutationState({
    filters: { mutationKey: clearingKey(inbox), status: 'pending' },
    select: ({ state }) => (state.variables as Clearing).peer.id,
  });

/**
 * Writes that concern a whole conversation. Each shows its own failure and resolves with whether it has
 * succeeded.
 */
export function useConversationWrites(inbox: Inbox) {
  const client = useQueryClient();
  async function run(write: Promise<unknown>, { id, name }: Person, failure: string) {
    try {
      await write;
      return true;
    } catch (error) {
      tellError(error, `${failure}: ${name}`);
      return false;
    } finally {
      // Also after a failure, whose outcome may be unknown.
      reloadConversations(client, inbox, { peerId: id });
      void reloadHistory(client, inbox, id);
    }
  }
  const mutationKey = clearingKey(inbox);
  const { mutateAsync: clear } = useMutation({
    mutationKey,
    mutationFn: ({ peer, newestId }: Clearing) =>
      run(clearHistory(inbox, peer.id, newestId), peer, 'История не очищена'),
  });
  return {
    markRead: (peer: Person) =>
      run(markRead(inbox, peer.id), peer, 'Диалог не отмечен прочитанным'),
    markUnread: (peer: Person) =>
      run(markUnread(inbox, peer.id), peer, 'Диалог не отмечен непрочитанным'),
    markImportant: (peer: Person, isImportant: boolean) =>
      run(
        markImportant(client, inbox, peer.id, isImportant),
        peer,
        isImportant ? 'Диалог не отмечен важным' : 'Важность не снята',
      ),
    /** Does nothing while an earlier press is still at it. */
    async clearHistory(peer: Person, newestId?: number) {
      const isSame = ({ state }: { state: { variables?: unknown } }) =>
        (state.variables as Clearing).peer.id === peer.id;
      if (client.isMutating({ mutationKey, predicate: isSame }) > 0) return false;
      // `run` has told its failure; this one is the end of the session.
      return clear({ peer, newestId }).catch(() => false);
    },
  };
}
