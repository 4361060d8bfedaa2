import {
  type QueryClient,
  queryOptions,
  useMutation,
  useQuery,
  useQueryClient,
} from '@tanstack/react-query';
import { uniqueBy } from '@/core/uniqueBy';
import { type VkMessage, VkMessageSchema } from '@/records/vk/vk';
import { type Authors, joinAuthors, NO_AUTHORS } from '@/vk/authors';
import { readVkPage, type VkPage } from '@/vk/vkPages';
import type { Inbox } from './inbox';

/** The messages of one conversation, as many as are loaded: the newest first, without gaps. */
type History = {
  messages: VkMessage[];
  authors: Authors;
  hasOlder: boolean;
};

const PAGE_SIZE = 20;
/**
 * When more pages than this are new, the cached messages are dropped, and loaded again as the user scrolls
 * back.
 */
const MOST_NEW_PAGES = 5;

const historyKey = ({ groupId }: Inbox, peerId: number) =>
  ['vk-msg-history', groupId, peerId] as const;

export async function loadHistoryPage(
  { vk }: Inbox,
  peer_id: number,
  offset: number,
  { signal, count = PAGE_SIZE }: { signal?: AbortSignal; count?: number } = {},
): Promise<VkPage<VkMessage>> {
  const params = { peer_id, count, offset, extended: 1, fields: 'photo_100' };
  const reply = await vk.call('messages.getHistory', params, { signal });
  return readVkPage(reply, VkMessageSchema, { offset, size: count });
}

const getIds = (messages: readonly VkMessage[]) => new Set(messages.map(({ id }) => id));

const join = (...parts: VkMessage[][]) =>
  uniqueBy(parts.flat(), ({ id }) => id).sort((a, b) => b.id - a.id);

/** Loads pages from the newest message back to the cached ones: usually a single page. */
async function loadNewest(
  client: QueryClient,
  inbox: Inbox,
  peerId: number,
  signal: AbortSignal,
): Promise<History> {
  const readKnown = () => client.getQueryData<History>(historyKey(inbox, peerId));
  const before = getIds(readKnown()?.messages ?? []);
  const pages: VkPage<VkMessage>[] = [];
  let isJoined = false;
  do {
    const page = await loadHistoryPage(inbox, peerId, pages.length * PAGE_SIZE, { signal });
    pages.push(page);
    isJoined = page.items.some(({ id }) => before.has(id));
    if (page.items.length < PAGE_SIZE) break;
  } while (before.size > 0 && !isJoined && pages.length < MOST_NEW_PAGES);

  const loaded = join(...pages.map(({ items }) => items));
  const newest = loaded[0]?.id ?? 0;
  const oldest = loaded.at(-1)?.id ?? 0;
  const known = readKnown();
  // Keeps messages that were sent during the load, and those older than the loaded pages. Others that are missing
  // were deleted at VK.
  const kept = known?.messages.filter(({ id }) =>
    id > newest ? !before.has(id) : isJoined && id < oldest,
  );
  return {
    messages: join(loaded, kept ?? []),
    authors: joinAuthors([known?.authors ?? NO_AUTHORS, ...pages.map((page) => page.authors)]),
    hasOlder: isJoined && known ? known.hasOlder : loaded.length < (pages[0]?.total ?? 0),
  };
}

/** Adds the next older messages to those that are loaded. */
async function loadOlder(client: QueryClient, inbox: Inbox, peerId: number): Promise<void> {
  const key = historyKey(inbox, peerId);
  const known = client.getQueryData<History>(key)?.messages ?? [];
  const ids = getIds(known);
  // The page begins with the oldest cached message. When deletions have shifted that, it is searched for.
  let offset = Math.max(0, known.length - 1);
  let page = await loadHistoryPage(inbox, peerId, offset);
  while (offset > 0 && !page.items.some(({ id }) => ids.has(id))) {
    offset = Math.max(0, offset - PAGE_SIZE + 1);
    page = await loadHistoryPage(inbox, peerId, offset);
  }
  const hasMore = () => offset + page.items.length < page.total;
  // Messages that aren't loaded yet have shifted it the other way.
  while (page.items.length > 0 && page.items.every(({ id }) => ids.has(id)) && hasMore()) {
    offset += page.items.length;
    page = await loadHistoryPage(inbox, peerId, offset);
  }
  client.setQueryData<History>(
    key,
    (history) =>
      history && {
        messages: join(history.messages, page.items),
        authors: joinAuthors([history.authors, page.authors]),
        hasOlder: page.items.length > 0 && hasMore(),
      },
  );
}

const historyQuery = (client: QueryClient, inbox: Inbox, peerId: number) =>
  queryOptions({
    queryKey: historyKey(inbox, peerId),
    queryFn: ({ signal }) => loadNewest(client, inbox, peerId, signal),
    staleTime: 15_000,
  });

/** The messages of a conversation. Older pages stay loaded when new messages arrive. */
export function useMessageHistory(inbox: Inbox, peerId: number) {
  const client = useQueryClient();
  const history = useQuery(historyQuery(client, inbox, peerId));
  const older = useMutation({
    mutationFn: () => loadOlder(client, inbox, peerId),
    meta: { silent: true, callerTellsError: true },
  });
  return {
    ...history,
    error: history.error ?? older.error,
    hasNextPage: history.data?.hasOlder ?? false,
    isFetchingNextPage: older.isPending,
    isFetchNextPageError: older.isError,
    fetchNextPage: () => older.mutateAsync().catch(() => {}),
  };
}

/** Refetches the messages if they are stale; throws when that fails. */
export const refreshHistory = (client: QueryClient, inbox: Inbox, peerId: number) =>
  client.fetchQuery(historyQuery(client, inbox, peerId));

/** The cached messages, the newest first. */
export const getLoadedMessages = (client: QueryClient, inbox: Inbox, peerId: number) =>
  client.getQueryData<History>(historyKey(inbox, peerId))?.messages ?? [];

export const getNewestId = (messages: readonly VkMessage[], out: 0 | 1): number =>
  messages.find((message) => message.out === out)?.id ?? 0;

export const reloadHistory = (client: QueryClient, inbox: Inbox, peerId?: number) =>
  client.invalidateQueries({
    queryKey: peerId ? historyKey(inbox, peerId) : ['vk-msg-history', inbox.groupId],
  });

/**
 * Adds a message that VK has confirmed, even if the refetch fails. One older than the cached messages is left
 * to the refetch.
 */
export function showMessage(client: QueryClient, inbox: Inbox, message: VkMessage) {
  client.setQueryData<History>(historyKey(inbox, message.peer_id), (history) => {
    if (!history || message.id < (history.messages.at(-1)?.id ?? 0)) return history;
    return { ...history, messages: join(history.messages, [message]) };
  });
}
