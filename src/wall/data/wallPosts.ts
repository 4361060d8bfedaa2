import { type QueryClient, skipToken, useInfiniteQuery, useQuery } from '@tanstack/react-query';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { fetchPageWithoutGap } from '@/core/cache/fetchPageWithoutGap';
import { WallPostSchema } from '@/records/vk/vk';
import { joinAuthors } from '@/vk/authors';
import { getCommunityOwnerId } from '@/vk/community';
import { getNextVkOffset, mergeVkPages, readVkItems, readVkPage } from '@/vk/vkPages';
import { getPostKey } from '@/vk/wallPost';
import { addGroupId, type CommunityPost, type WallPage } from './communityPost';
import { WALL_KEYS } from './wallKeys';

const PAGE_SIZE = 20;
const MAX_IDS_PER_CALL = 100;
const AUTHORS = { extended: 1, fields: 'photo_100,screen_name' };

type Client = VkProxyClient | undefined;

async function fetchPage(cache: QueryClient, vk: VkProxyClient, groupId: string, offset: number) {
  const owner_id = await getCommunityOwnerId(cache, vk, groupId);
  const params = { owner_id, count: PAGE_SIZE, offset, ...AUTHORS };
  const range = { offset, size: PAGE_SIZE };
  const page = readVkPage(await vk.call('wall.get', params), WallPostSchema, range);
  return { ...page, items: page.items.map(addGroupId(groupId)) };
}

export function mergeWallPages(pages: WallPage[]) {
  const { items: posts, authors } = mergeVkPages(pages, getPostKey);
  return { posts, authors };
}

/** A community's wall in VK's order, page by page. */
export function useWallPosts(vk: Client, groupId: string | null) {
  return useInfiniteQuery({
    queryKey: WALL_KEYS.posts(groupId),
    queryFn:
      vk && groupId
        ? (context) =>
            fetchPageWithoutGap(context, (offset) => fetchPage(context.client, vk, groupId, offset))
        : skipToken,
    initialPageParam: 0,
    getNextPageParam: getNextVkOffset,
    select: ({ pages }) => mergeWallPages(pages),
    staleTime: 30_000,
    refetchOnWindowFocus: false,
  });
}

type PostId = { owner_id: number; post_id: number };

const toVkPostId = ({ owner_id, post_id }: PostId) => `${owner_id}_${post_id}`;

/** Leaves out deleted posts. */
export async function fetchPostsByIds(vk: VkProxyClient, groupId: string, refs: PostId[]) {
  const chunks = Array.from({ length: Math.ceil(refs.length / MAX_IDS_PER_CALL) }, (_, index) =>
    refs.slice(index * MAX_IDS_PER_CALL, (index + 1) * MAX_IDS_PER_CALL),
  );
  const replies = await Promise.all(
    chunks.map((chunk) =>
      vk.call('wall.getById', { posts: chunk.map(toVkPostId).join(','), ...AUTHORS }),
    ),
  );
  const pages = replies.map((reply) => readVkItems(reply, WallPostSchema));
  return {
    posts: pages
      .flatMap(({ items }) => items)
      .filter(({ is_deleted }) => !is_deleted)
      .map(addGroupId(groupId)),
    authors: joinAuthors(pages.map(({ authors }) => authors)),
  };
}

export type PostsByIds = Awaited<ReturnType<typeof fetchPostsByIds>>;

export function useWallPostsByIds(
  vk: Client,
  groupId: string | null,
  refs: PostId[],
  enabled = true,
) {
  return useQuery({
    queryKey: WALL_KEYS.postsByIds(groupId, refs.map(toVkPostId).join(',')),
    queryFn:
      vk && groupId && refs.length > 0 ? () => fetchPostsByIds(vk, groupId, refs) : skipToken,
    enabled,
    // Keep showing the previous posts while the changed list loads. An empty one never loads.
    placeholderData: (shown, query) =>
      refs.length > 0 && query?.queryKey[1] === groupId ? shown : undefined,
    staleTime: 30_000,
    meta: { silent: true },
  });
}

/** The latest version of a post, or `undefined` if it was deleted. */
export async function fetchPost(vk: VkProxyClient, post: CommunityPost) {
  const ref = { owner_id: post.owner_id, post_id: post.id };
  const { posts } = await fetchPostsByIds(vk, post.group_id, [ref]);
  return posts[0];
}
