import {
  type InfiniteData,
  type Query,
  type QueryClient,
  type QueryKey,
  skipToken,
  useInfiniteQuery,
  useQuery,
} from '@tanstack/react-query';
import type { z } from 'zod';
import { fetchPageWithoutGap } from '@/core/cache/fetchPageWithoutGap';
import { VkConversationSchema, type VkPerson } from '@/records/vk/vk';
import { usePolling } from '@/ui/usePolling';
import { getNextVkOffset, mergeVkPages, readVkPage, type VkPage } from '@/vk/vkPages';
import type { Inbox } from './inbox';
import { UNREAD_COUNT_KEY } from './useUnreadBadge';

export type ConversationFilter = 'all' | 'unread' | 'important' | 'unanswered';

export type Conversation = z.output<typeof VkConversationSchema>;

const conversationsKey = (groupId: string) => ['vk-msg-convos', groupId] as const;

const PAGE_SIZE = 50;
/** The most that VK gives at once: for finding one conversation among all. */
const SEARCH_SIZE = 200;

async function loadPage(
  { vk }: Inbox,
  { offset, count, filter }: { offset: number; count: number; filter?: ConversationFilter },
  signal: AbortSignal,
): Promise<VkPage<Conversation>> {
  const params = {
    count,
    offset,
    extended: 1,
    fields: 'photo_100,online,last_seen',
    ...(filter && filter !== 'all' && { filter }),
  };
  const reply = await vk.call<{ items?: unknown[] } | null>('messages.getConversations', params, {
    signal,
  });
  const size = reply?.items?.length || Number.POSITIVE_INFINITY;
  return readVkPage(reply, VkConversationSchema, { offset, size });
}

export const isUnread = ({ unread_count, is_marked_unread }: Conversation['conversation']) =>
  unread_count > 0 || is_marked_unread;

/** The community's conversations, the latest first, fifty at a time. */
export function useConversations(inbox: Inbox, filter: ConversationFilter) {
  return useInfiniteQuery({
    queryKey: [...conversationsKey(inbox.groupId), filter],
    queryFn: (context) =>
      fetchPageWithoutGap(context, (offset) =>
        loadPage(inbox, { offset, count: PAGE_SIZE, filter }, context.signal),
      ),
    initialPageParam: 0,
    getNextPageParam: getNextVkOffset,
    select: ({ pages }) => mergeVkPages(pages, ({ conversation }) => conversation.peer.id),
    staleTime: 30_000,
    ...usePolling('conversations'),
  });
}

/** A single conversation, for a chat that the loaded list lacks; null when VK has none. */
export function useConversation(inbox: Inbox, peerId: number | undefined) {
  return useQuery({
    queryKey: [...conversationsKey(inbox.groupId), 'peer', peerId],
    queryFn: peerId ? ({ signal }) => findConversation(inbox, peerId, signal) : skipToken,
    staleTime: 30_000,
    ...usePolling('conversations'),
  });
}

type Found = { conversation: Conversation['conversation']; person: VkPerson | undefined };

async function findConversation(
  inbox: Inbox,
  peerId: number,
  signal: AbortSignal,
): Promise<Found | null> {
  for (let offset: number | undefined = 0; offset !== undefined; ) {
    const page = await loadPage(inbox, { offset, count: SEARCH_SIZE }, signal);
    const found = page.items.find(({ conversation }) => conversation.peer.id === peerId);
    if (found) {
      return { conversation: found.conversation, person: page.authors.profiles[peerId] };
    }
    offset = getNextVkOffset(page);
  }
  return null;
}

/** Refetches the queries whose keys begin with `queryKey`; those that no screen shows become stale. */
export function reload(client: QueryClient, queryKey: QueryKey) {
  const isFirstLoad = ({ state }: Query) =>
    state.data === undefined && state.fetchStatus !== 'idle';
  // A first load isn't interrupted, but its reply may be older than the change that led here.
  for (const query of client.getQueryCache().findAll({ queryKey, predicate: isFirstLoad })) {
    query.promise?.then(
      () => client.invalidateQueries({ queryKey: query.queryKey, exact: true }),
      () => {},
    );
  }
  return client.invalidateQueries({ queryKey, predicate: (query) => !isFirstLoad(query) });
}

export function reloadConversations(client: QueryClient, { groupId }: Inbox) {
  // The badges lie behind the messages: they are fetched once they are back.
  void client.invalidateQueries({ queryKey: UNREAD_COUNT_KEY });
  return reload(client, conversationsKey(groupId));
}

type Cached = InfiniteData<VkPage<Conversation>> | Found | null;

/** Updates a conversation's star in all cached lists, after VK has confirmed it. */
export async function showImportant(
  client: QueryClient,
  { groupId }: Inbox,
  peerId: number,
  important: boolean,
) {
  const change = <T extends Pick<Conversation, 'conversation'>>(each: T): T =>
    each.conversation.peer.id === peerId
      ? { ...each, conversation: { ...each.conversation, important } }
      : each;
  await client.cancelQueries({ queryKey: conversationsKey(groupId) });
  client.setQueriesData<Cached>({ queryKey: conversationsKey(groupId) }, (data) => {
    if (!data) return data;
    if (!('pages' in data)) return change<Found>(data);
    return {
      ...data,
      pages: data.pages.map((page) => ({ ...page, items: page.items.map(change) })),
    };
  });
}
