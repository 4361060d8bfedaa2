import {
  type InfiniteData,
  type QueryClient,
  skipToken,
  useInfiniteQuery,
  useQuery,
} from '@tanstack/react-query';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { WallPostSchema } from '@/records/vk/vk';
import { joinAuthors } from '@/vk/authors';
import { getCommunityOwnerId } from '@/vk/community';
import { getNextVkOffset, mergeVkPages, readVkItems, readVkPage } from '@/vk/vkPages';
import { getPostKey, type PostRef } from '@/vk/wallPost';
import { type CommunityPost, ofCommunity, type WallPage } from './communityPost';
import { WALL_KEYS } from './wallKeys';

const PAGE_SIZE = 20;
const MOST_IDS = 100;
const FEW_PAGES = 5;
const AUTHORS = { extended: 1, fields: 'photo_100,screen_name' };

type Client = VkProxyClient | undefined;

async function loadPage(cache: QueryClient, vk: VkProxyClient, groupId: string, offset: number) {
  const owner_id = await getCommunityOwnerId(cache, vk, groupId);
  const asked = { owner_id, count: PAGE_SIZE, offset, ...AUTHORS };
  const place = { offset, size: PAGE_SIZE };
  const page = readVkPage(await vk.call('wall.get', asked), WallPostSchema, place);
  return { ...page, items: page.items.map(ofCommunity(groupId)) };
}

export function mergeWallPages(pages: WallPage[]) {
  const { items: posts, authors } = mergeVkPages(pages, getPostKey);
  return { posts, authors };
}

/** A whole month is dozens of calls of VK: not each time the user comes back. */
const isWorthReloading = ({ state }: { state: { data?: unknown; dataUpdatedAt: number } }) =>
  ((state.data as InfiniteData<WallPage> | undefined)?.pages.length ?? 0) <= FEW_PAGES ||
  Date.now() - state.dataUpdatedAt > 600_000;

/** For a wall that the user turns to again: what went out meanwhile is to stand on it. */
export const refreshWall = (cache: QueryClient, groupId: string) =>
  cache.refetchQueries(
    {
      queryKey: WALL_KEYS.posts(groupId),
      exact: true,
      type: 'active',
      stale: true,
      predicate: isWorthReloading,
    },
    { cancelRefetch: false },
  );

/** A community's wall, page by page as VK orders it. */
export function useWallPosts(vk: Client, groupId: string | null) {
  return useInfiniteQuery({
    queryKey: WALL_KEYS.posts(groupId),
    queryFn:
      vk && groupId
        ? ({ client, pageParam }) => loadPage(client, vk, groupId, pageParam)
        : skipToken,
    initialPageParam: 0,
    getNextPageParam: getNextVkOffset,
    select: ({ pages }) => mergeWallPages(pages),
    staleTime: 30_000,
    refetchOnWindowFocus: isWorthReloading,
  });
}

type PostId = { owner_id: number; post_id: number };

const idText = ({ owner_id, post_id }: PostId) => `${owner_id}_${post_id}`;

/** The posts that VK still has among those named. */
export async function loadPostsByIds(vk: VkProxyClient, groupId: string, refs: PostId[]) {
  const chunks = Array.from({ length: Math.ceil(refs.length / MOST_IDS) }, (_, index) =>
    refs.slice(index * MOST_IDS, (index + 1) * MOST_IDS),
  );
  const replies = await Promise.all(
    chunks.map((chunk) =>
      vk.call('wall.getById', { posts: chunk.map(idText).join(','), ...AUTHORS }),
    ),
  );
  const pages = replies.map((reply) => readVkItems(reply, WallPostSchema));
  return {
    posts: pages
      .flatMap(({ items }) => items)
      .filter(({ is_deleted }) => !is_deleted)
      .map(ofCommunity(groupId)),
    authors: joinAuthors(pages.map(({ authors }) => authors)),
  };
}

export type PostsByIds = Awaited<ReturnType<typeof loadPostsByIds>>;

/** The same posts with one as it is now; without it when it is gone. */
export const withChanged = (shown: PostsByIds, post: PostRef, now: CommunityPost | undefined) => ({
  ...shown,
  posts: shown.posts.flatMap((each) =>
    getPostKey(each) === getPostKey(post) ? (now ?? []) : each,
  ),
});

export function useWallPostsByIds(
  vk: Client,
  groupId: string | null,
  refs: PostId[],
  enabled = true,
) {
  return useQuery({
    queryKey: WALL_KEYS.postsByIds(groupId, refs.map(idText).join(',')),
    queryFn: vk && groupId && refs.length > 0 ? () => loadPostsByIds(vk, groupId, refs) : skipToken,
    enabled,
    // One post more or less leaves the others on the screen.
    placeholderData: (shown, query) => (query?.queryKey[1] === groupId ? shown : undefined),
    staleTime: 30_000,
    meta: { silent: true },
  });
}

/** The post as it stands on the wall now; nothing when it is gone. */
export async function findPost(vk: VkProxyClient, post: CommunityPost) {
  const ref = { owner_id: post.owner_id, post_id: post.id };
  const { posts } = await loadPostsByIds(vk, post.group_id, [ref]);
  return posts[0];
}
