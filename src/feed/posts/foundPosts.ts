/*
 * Loads the posts of a feed page by page and holds the helpers that work on one found post. A feed
 * is both part of the query's key and what `fetchPage` chooses one of three requests by;
 * `postForPage` sends and validates them alike. The pages lie in the query cache, and `select`
 * joins them into one list. Leaving a feed cuts it back to its first page.
 */
import {
  hashKey,
  type QueryFunctionContext,
  type QueryKey,
  skipToken,
  useInfiniteQuery,
  useQueryClient,
} from '@tanstack/react-query';
import { useEffect } from 'react';
import { api } from '@/core/api/api';
import { validateListReply, validateReply } from '@/core/api/validateReply';
import { fetchPageWithoutGap } from '@/core/cache/fetchPageWithoutGap';
import { trimToFirstPage, useRefetchOnReturn } from '@/core/cache/listFreshness';
import { uniqueBy } from '@/core/uniqueBy';
import { finishParserUpdates } from '@/parsers/data/parsers';
import type { Parser } from '@/records/parsers';
import { isVkId, objects, recordReader, textOrNull, texts } from '@/records/recordReader';
import type { VideoPreview, VkSearchResult } from '@/records/vk/vkSearch';
import { getWallPostUrl } from '@/vk/wallPost';

/** A post that the service found on VK. */
export type FoundPost = VkSearchResult;

/**
 * Both ids are required, since together they make the post's key.
 */
const readFound = recordReader<FoundPost>(
  ({ owner_id, post_id }) => isVkId(owner_id) && isVkId(post_id),
  {
    owner_id: 0,
    post_id: 0,
    owner_name: '',
    owner_avatar_url: textOrNull,
    text: '',
    date: '',
    photos: texts,
    video_previews: objects<VideoPreview>(),
    // Without counts this is an empty object, because `findLeftOut` takes it apart and would throw
    // on null.
    attachment_counts: (counts) => (counts ? (counts as Record<string, number>) : {}),
    likes: 0,
    reposts: 0,
    comments: 0,
    views: 0,
    post_url: '',
  },
);

type Page = { results: unknown; total_count: number; next_from: string | null };

const readPage = recordReader<Page>(({ results }) => Array.isArray(results), {
  results: (results) => results,
  total_count: 0,
  // Anything but a filled string becomes null, which `getNextPageParam` passes on as the end of
  // the feed.
  next_from: (next) => (typeof next === 'string' && next ? next : null),
});

/** What is searched for: the query's key and its request are both made of it. */
export type Feed =
  | { kind: 'words'; words: string }
  /** `asked` is what the service searches for by this parser. */
  | { kind: 'search' | 'wall'; parserId: string; asked: (string | number | null)[] };

/**
 * `asked` isn't sent with a request. It is there for the key: after an edit of the keyword, the
 * posts found by the old one aren't shown as results of the new one.
 */
export const toFeed = ({ id, parser_type, keyword, source_url, search_count }: Parser): Feed => ({
  kind: parser_type === 'vk_wall' ? 'wall' : 'search',
  parserId: id,
  asked: [keyword, source_url, search_count],
});

const WALL_PAGE = 30;
const WORDS_PAGE = 50;

type PageRequest = { start_from?: string; offset?: number; count?: number; keyword?: string };

async function postForPage(path: string, body: PageRequest, signal: AbortSignal) {
  const { data } = await api.post(path, body, { signal, _isRead: true });
  const { results, total_count, next_from } = validateReply(data, readPage);
  // A wall's first page has offset 0 and the other first pages have no start at all; both count as
  // first.
  const isFirstPage = !(body.start_from ?? body.offset);
  const posts = validateListReply(results, readFound, { isFirstPage });
  return { posts, total: total_count, next: next_from };
}

async function fetchPage(feed: Feed, context: QueryFunctionContext<QueryKey, string | null>) {
  const { client, queryKey, pageParam: from, signal } = context;
  const start = from ? { start_from: from } : {};
  if (feed.kind === 'words') {
    const body = { keyword: feed.words, count: WORDS_PAGE, ...start };
    return postForPage('/parsers/search-ad-hoc', body, signal);
  }
  const { kind, parserId } = feed;
  // The list already shows a change that the service may not know yet.
  await finishParserUpdates(parserId);
  if (kind === 'search') return postForPage(`/parsers/${parserId}/search`, start, signal);
  // Offsets shift when the wall changes between two pages, so the offset to ask for comes from
  // `fetchPageWithoutGap`. A page param of null means 0, and "30" becomes 30.
  return fetchPageWithoutGap({ client, queryKey, pageParam: Number(from ?? 0) }, (offset) =>
    postForPage(`/parsers/${parserId}/group-wall`, { offset, count: WALL_PAGE }, signal),
  );
}

/** Without a feed nothing is requested. `isInFront` tells whether the user sees it. */
export function useFoundPosts(feed: Feed | undefined, isInFront = true) {
  const client = useQueryClient();
  const queryKey = ['vk-found', feed];
  const query = useInfiniteQuery({
    queryKey,
    queryFn: feed ? (context) => fetchPage(feed, context) : skipToken,
    initialPageParam: null as string | null,
    getNextPageParam: ({ next }) => next,
    staleTime: 120_000,
    refetchOnWindowFocus: false,
    // Pages that overlap would bring a post twice, and the list needs unique keys. The total is
    // that of the first page.
    select: ({ pages }) => ({
      posts: uniqueBy(
        pages.flatMap(({ posts }) => posts),
        getFoundPostKey,
      ),
      total: pages[0]?.total ?? 0,
    }),
  });
  useRefetchOnReturn(queryKey, isInFront);
  const key = hashKey(queryKey);
  // The key array is new on every render, but its hash stays the same string, so the cleanup runs
  // only when the feed changes or the component goes.
  useEffect(() => () => trimToFirstPage(client, JSON.parse(key)), [client, key]);
  return query;
}

export const getFoundPostKey = ({ owner_id, post_id }: FoundPost) => `${owner_id}_${post_id}`;

export const getFoundPostUrl = (post: FoundPost) =>
  post.post_url || getWallPostUrl(getFoundPostKey(post));

/** A found post names only its photos in full: nothing else can get into a new post. */
export function findLeftOut({ video_previews, attachment_counts }: FoundPost) {
  const { photo: _, video = 0, ...others } = attachment_counts;
  // The larger number wins, as either source may know of fewer videos: a count of 1 with two
  // previews gives 2.
  const counts = { video: Math.max(video, video_previews.length), ...others };
  // One entry for each item, not for each type: two videos and a poll give three entries, and a
  // count of 0 gives none.
  return Object.entries(counts).flatMap(([type, count]) =>
    Array.from({ length: count }, () => ({ type })),
  );
}
