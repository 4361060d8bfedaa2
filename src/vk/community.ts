import { type QueryClient, skipToken, useQuery } from '@tanstack/react-query';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { normalizeGroupId } from '@/core/community/communityIds';
import { VkCommunitySchema } from '@/records/vk/vk';
import { firstCommunity } from './firstCommunity';

async function askCommunity(vk: VkProxyClient, groupId: string) {
  const reply = await vk.call('groups.getById', {
    group_id: normalizeGroupId(groupId),
    fields: 'status,description,members_count,photo_200,cover',
  });
  return VkCommunitySchema.parse(firstCommunity(reply));
}

/** What VK tells about a community, asked for again every minute. */
export function useGroupInfo(vk: VkProxyClient | undefined, groupId: string | null) {
  return useQuery({
    queryKey: ['vk-group-info', groupId ?? ''],
    queryFn: vk && groupId ? () => askCommunity(vk, groupId) : skipToken,
    staleTime: 60_000,
    refetchInterval: 60_000,
  });
}

/** The owner of a community's wall as VK wants it; a short name is asked for once. */
export async function communityOwnerId(cache: QueryClient, vk: VkProxyClient, groupId: string) {
  const name = normalizeGroupId(groupId);
  if (/^\d+$/.test(name)) return `-${name}`;
  const { id } = await cache.fetchQuery({
    queryKey: ['vk-community-id', name],
    queryFn: () => askCommunity(vk, name),
    staleTime: Number.POSITIVE_INFINITY,
  });
  return `-${id}`;
}
