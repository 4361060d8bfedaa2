import { useInfiniteQuery } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { validateListReply, validateReply } from '@/core/api/validateReply';
import { uniqueBy } from '@/core/uniqueBy';
import { VK_DOMAIN } from '@/core/vkHosts';
import type { Parser } from '@/records/parsers';
import { objects, recordReader, texts } from '@/records/recordReader';
import type { VideoPreview, VkSearchResult } from '@/records/vk/vkSearch';

/** A post that the service found on VK. */
export type FoundPost = VkSearchResult;

const isNumber = (value: unknown) => Number.isInteger(value);

const readFound = recordReader<FoundPost>(
  ({ owner_id, post_id }) => isNumber(owner_id) && isNumber(post_id),
  {
    owner_id: 0,
    post_id: 0,
    owner_name: '',
    owner_avatar_url: (url) => (typeof url === 'string' ? url : null),
    text: '',
    date: '',
    photos: texts,
    video_previews: objects<VideoPreview>(),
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
  next_from: (next) => (typeof next === 'string' && next ? next : null),
});

/** Where posts are searched: by a VK parser, on its wall, or ad hoc for some words. */
export type Feed = { kind: 'search' | 'wall'; parserId: string } | { kind: 'words'; words: string };

export const toFeed = ({ id, parser_type }: Pick<Parser, 'id' | 'parser_type'>): Feed => ({
  kind: parser_type === 'vk_wall' ? 'wall' : 'search',
  parserId: id,
});

const WALL_PAGE = 30;
const WORDS_PAGE = 50;

/** The feed's query key, the path of its request, and what builds the body from a page's cursor. */
function buildRequest(feed: Feed) {
  if (feed.kind === 'words') {
    const body = { keyword: feed.words, count: WORDS_PAGE };
    return {
      key: ['vk-search-adhoc', feed.words],
      path: '/parsers/search-ad-hoc',
      bodyFrom: (from: string | null) => (from ? { ...body, start_from: from } : body),
    };
  }
  const { kind, parserId } = feed;
  return kind === 'wall'
    ? {
        key: ['vk-group-wall', parserId],
        path: `/parsers/${parserId}/group-wall`,
        bodyFrom: (from: string | null) => ({ offset: Number(from ?? 0), count: WALL_PAGE }),
      }
    : {
        key: ['vk-search', parserId],
        path: `/parsers/${parserId}/search`,
        bodyFrom: (from: string | null) => (from ? { start_from: from } : {}),
      };
}

/** Without a feed nothing is requested. */
export function useFoundPosts(feed: Feed | undefined) {
  const { key, path, bodyFrom } = buildRequest(feed ?? { kind: 'search', parserId: '' });
  return useInfiniteQuery({
    queryKey: key,
    queryFn: async ({ pageParam, signal }) => {
      const { data } = await api.post(path, bodyFrom(pageParam), { signal });
      const { results, total_count, next_from } = validateReply(data, readPage);
      return { posts: validateListReply(results, readFound), total: total_count, next: next_from };
    },
    initialPageParam: null as string | null,
    getNextPageParam: ({ next }) => next,
    enabled: feed !== undefined,
    staleTime: 120_000,
    select: ({ pages }) => ({
      posts: uniqueBy(
        pages.flatMap(({ posts }) => posts),
        getFoundPostKey,
      ),
      total: pages[0]?.total ?? 0,
    }),
  });
}

export const getFoundPostKey = ({ owner_id, post_id }: FoundPost) => `${owner_id}_${post_id}`;

export const getFoundPostUrl = (post: FoundPost) =>
  post.post_url || `https://${VK_DOMAIN}/wall${getFoundPostKey(post)}`;
