import { skipToken, useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { validateListReply } from '@/core/api/validateReply';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { type PostReachStats, PostReachStatsSchema } from '@/records/vk/vk';
import { getCommunityOwnerId } from '@/vk/community';
import type { CommunityPost } from './communityPost';
import { createReachLoader } from './createReachLoader';
import { WALL_KEYS } from './wallKeys';

type Client = VkProxyClient | undefined;

/** The reach statistics of one post; null if VK has none. */
export function usePostReach(vk: Client, post: CommunityPost | null) {
  return useQuery({
    queryKey: WALL_KEYS.reach(post?.group_id, post?.id ?? 0),
    queryFn:
      vk && post
        ? async () => (await fetchReach(vk, post.owner_id, [post.id]))[0] ?? null
        : skipToken,
    staleTime: 300_000,
    meta: { silent: true },
  });
}

/** The reach statistics of all loaded posts of a community, whose wall was fetched at `fetchedAt`. */
export function usePostsReach(
  vk: Client,
  groupId: string | null,
  postIds: readonly number[],
  fetchedAt: number,
) {
  const cache = useQueryClient();
  const create = () => ({
    vk,
    groupId,
    ...createReachLoader(async (ids) => {
      if (!vk || !groupId) return [];
      return fetchReach(vk, await getCommunityOwnerId(cache, vk, groupId), ids);
    }),
  });
  // Post ids repeat between communities: with a loader for each, a late reply can't reach the wrong one.
  const [loader, setLoader] = useState(create);
  if (loader.groupId !== groupId || loader.vk !== vk) setLoader(create);

  useEffect(() => () => loader.stop(), [loader]);
  useEffect(() => {
    if (loader.vk && loader.groupId) loader.request(postIds);
  }, [loader, postIds]);
  // Not after each further page: whoever scrolls fetches several in a minute.
  const fetchedMinute = Math.floor(fetchedAt / 60_000);
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs after a fetch of the wall.
  useEffect(() => loader.refetchNewest(), [loader, fetchedMinute]);
  return { ...useStore(loader.store), retry: loader.retry };
}

/** VK accepts at most 30 posts per call, and leaves out those without statistics. */
async function fetchReach(
  vk: VkProxyClient,
  owner_id: string | number,
  postIds: number[],
): Promise<PostReachStats[]> {
  const params = { owner_id, post_ids: postIds.join(',') };
  return validateListReply(await vk.call('stats.getPostReach', params), PostReachStatsSchema);
}
