/*
 * Loads a community's conversations from VK into the query cache and keeps them current there. The
 * paged lists and the lookups of a single conversation both read through `loadPage`, and their
 * keys begin with the same community prefix. `reloadConversations` and `showImportant` use that
 * prefix to reach them all, so both must cope with two shapes of data: pages, or one found
 * conversation that may be null. A reload works out how many pages the change concerns, while a
 * star is written into the cached data.
 */
import {
  type InfiniteData,
  type QueryClient,
  skipToken,
  useInfiniteQuery,
  useQuery,
} from '@tanstack/react-query';
import type { z } from 'zod';
import { fetchPageWithoutGap } from '@/core/cache/fetchPageWithoutGap';
import { refetchNewest, useRefetchOnReturn } from '@/core/cache/listFreshness';
import { changeCached } from '@/core/cache/refetchOutdated';
import { VkConversationSchema, type VkProfile } from '@/records/vk/vk';
import { usePolling } from '@/ui/usePolling';
import { getNextVkOffset, mergeVkPages, readVkPage, type VkPage } from '@/vk/vkPages';
import type { Inbox } from './inbox';
import { UNREAD_COUNT_KEY } from './useUnreadBadge';

export type ConversationFilter = 'all' | 'unread' | 'important' | 'unanswered';

/** `id` is that of the other side, and `person` its profile, unless it is a community or a group chat. */
export type ConversationItem = z.output<typeof VkConversationSchema> & {
  id: number;
  person: VkProfile | undefined;
};

const conversationsKey = (groupId: string) => ['vk-msg-convos', groupId] as const;

const PAGE_SIZE = 50;
/** The most that VK gives at once: for finding one conversation among all. */
const SEARCH_SIZE = 200;

async function loadPage(
  { vk }: Inbox,
  { offset, count, filter }: { offset: number; count: number; filter?: ConversationFilter },
  signal?: AbortSignal,
): Promise<VkPage<ConversationItem>> {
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
  // The size is the number of raw items in the reply, counted before the schema reads them. A null
  // reply or an empty list gives Infinity instead of 0.
  const size = reply?.items?.length || Number.POSITIVE_INFINITY;
  const page = readVkPage(reply, VkConversationSchema, { offset, size });
  const items = page.items.map((item) => {
    const { id } = item.conversation.peer;
    return { ...item, id, person: page.authors.profiles[id] };
  });
  return { ...page, items };
}

export const isUnread = ({ unread_count, is_marked_unread }: ConversationItem['conversation']) =>
  unread_count > 0 || is_marked_unread;

/** The community's conversations, the latest first, fifty at a time. */
export function useConversations(inbox: Inbox, filter: ConversationFilter) {
  const { refetchInterval: intervalMs, subscribed } = usePolling('conversations');
  const queryKey = [...conversationsKey(inbox.groupId), filter];
  const query = useInfiniteQuery({
    queryKey,
    queryFn: (context) =>
      fetchPageWithoutGap(context, (offset) =>
        loadPage(inbox, { offset, count: PAGE_SIZE, filter }, context.signal),
      ),
    initialPageParam: 0,
    getNextPageParam: getNextVkOffset,
    // Only the hook's result is merged by id. The cache keeps the separate pages, which
    // `reloadConversations` needs to tell on which page a conversation is.
    select: ({ pages }) => mergeVkPages(pages, ({ id }) => id),
    staleTime: 30_000,
    refetchOnMount: false,
    refetchOnWindowFocus: false,
    subscribed,
  });
  useRefetchOnReturn(queryKey, subscribed, { keepsPages: true, intervalMs });
  return query;
}

/** A single conversation, for a chat that the loaded list lacks; null when VK has none. */
export function useConversation(inbox: Inbox, peerId: number | undefined) {
  // The 'peer' part keeps this key apart from those of the lists, which have a filter in its
  // place. A `peerId` that is undefined or 0 skips the query.
  return useQuery({
    queryKey: [...conversationsKey(inbox.groupId), 'peer', peerId],
    queryFn: peerId ? ({ signal }) => findConversation(inbox, peerId, signal) : skipToken,
    staleTime: 30_000,
    ...usePolling('conversations'),
  });
}

type Found = Pick<ConversationItem, 'conversation' | 'person'>;

export async function findConversation(
  inbox: Inbox,
  peerId: number,
  signal?: AbortSignal,
): Promise<Found | null> {
  // Pages are read one after another, since each offset comes from the page before. The search
  // ends at the first match, or when there is no next offset.
  for (let offset: number | undefined = 0; offset !== undefined; ) {
    const page = await loadPage(inbox, { offset, count: SEARCH_SIZE }, signal);
    const found = page.items.find(({ id }) => id === peerId);
    if (found) return found;
    offset = getNextVkOffset(page);
  }
  return null;
}

type Changed = {
  /** The conversation that has changed, if it is only one. */
  peerId?: number;
  hasNewMessage?: boolean;
};

export function reloadConversations(
  client: QueryClient,
  { groupId }: Inbox,
  { peerId, hasNewMessage = false }: Changed = {},
) {
  // The tabs that show this count are hidden behind the messages. It is fetched when the user returns to them.
  void client.invalidateQueries({ queryKey: UNREAD_COUNT_KEY });
  const queries = client.getQueryCache().findAll({ queryKey: conversationsKey(groupId) });
  for (const { queryKey, state } of queries) {
    // The data of a single conversation has no `pages`, and data that is null or not loaded
    // becomes `{}`. Either way the list of pages is empty and nothing is found in it.
    const { pages = [] } = (state.data ?? {}) as Partial<InfiniteData<VkPage<ConversationItem>>>;
    const isOnTop = hasNewMessage && queryKey.at(-1) === ('all' satisfies ConversationFilter);
    const page = pages.findIndex(({ items }) => items.some(({ id }) => id === peerId));
    // Turns an index into a number of pages: a conversation on page index 1 needs the first two.
    // If it is not found, -1 + 1 gives 0, which becomes undefined, so no number is passed. A new
    // message in the 'all' list needs just 1, wherever the conversation was before.
    void refetchNewest(client, queryKey, isOnTop ? 1 : page + 1 || undefined);
  }
}

type Cached = InfiniteData<VkPage<ConversationItem>> | Found | null;

/** Updates a conversation's star in all cached lists, after VK has confirmed it. */
export function showImportant(
  client: QueryClient,
  { groupId }: Inbox,
  peerId: number,
  important: boolean,
) {
  // Compares `conversation.peer.id` because a `Found` has no `id` of its own. The changed item is
  // a copy and the others are returned as they are, so cached objects are not mutated.
  const change = <T extends Pick<ConversationItem, 'conversation'>>(each: T): T =>
    each.conversation.peer.id === peerId
      ? { ...each, conversation: { ...each.conversation, important } }
      : each;
  const changeIn = (data: Cached): Cached => {
    if (!data) return data;
    if (!('pages' in data)) return change<Found>(data);
    return {
      ...data,
      pages: data.pages.map((page) => ({ ...page, items: page.items.map(change) })),
    };
  };
  const queries = client.getQueryCache().findAll({ queryKey: conversationsKey(groupId) });
  for (const { queryKey } of queries) changeCached(client, queryKey, changeIn);
}
