import { skipToken, useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useState, useSyncExternalStore } from 'react';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { getCommunityOwnerId } from '@/vk/community';
import type { CommunityPost } from './communityPost';
import { createReachLoader } from './createReachLoader';
import { loadReach } from './postReach';
import { WALL_KEYS } from './wallKeys';

type Client = VkProxyClient | undefined;

/** The figures of one post, for a closer look; null when VK has none. */
export function usePostReach(vk: Client, post: CommunityPost | null) {
  return useQuery({
    queryKey: WALL_KEYS.reach(post?.group_id, post?.id ?? 0),
    queryFn:
      vk && post
        ? async () => (await loadReach(vk, post.owner_id, [post.id]))[0] ?? null
        : skipToken,
    staleTime: 300_000,
    meta: { silent: true },
  });
}

/** The figures of all loaded posts of a community, each asked for once while the caller is mounted. */
export function usePostsReach(vk: Client, groupId: string | null, postIds: readonly number[]) {
  const cache = useQueryClient();
  const create = () => ({
    vk,
    groupId,
    ...createReachLoader(async (ids) => {
      if (!vk || !groupId) return [];
      return loadReach(vk, await getCommunityOwnerId(cache, vk, groupId), ids);
    }),
  });
  // Numbers repeat from wall to wall, so each community has a loader of its own: a late answer stays there.
  const [loader, setLoader] = useState(create);
  if (loader.groupId !== groupId || loader.vk !== vk) setLoader(create);

  useEffect(() => () => loader.stop(), [loader]);
  useEffect(() => {
    if (loader.vk && loader.groupId) loader.want(postIds);
  }, [loader, postIds]);
  return { ...useSyncExternalStore(loader.listen, loader.getState), retry: loader.retry };
}
