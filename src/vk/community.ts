import { type QueryClient, skipToken, useQuery } from '@tanstack/react-query';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { getCommunityNumber, normalizeGroupId } from '@/core/community/communityIds';
import { rememberCommunityNumber } from '@/core/community/communityNumbers';
import { VkCommunitySchema } from '@/records/vk/vk';
import { usePolling } from '@/ui/usePolling';

async function fetchCommunity(vk: VkProxyClient, groupId: string) {
  const reply = await vk.call('groups.getById', {
    group_id: normalizeGroupId(groupId),
    fields: 'status,description,members_count,photo_200,cover',
  });
  return VkCommunitySchema.parse(unwrapCommunity(reply));
}

export const getGroupInfoKey = (groupId: string | null) => ['vk-group-info', groupId ?? ''];

/** A community's page at VK, kept up to date while it is shown. */
export function useGroupInfo(vk: VkProxyClient | undefined, groupId: string | null) {
  return useQuery({
    queryKey: getGroupInfoKey(groupId),
    queryFn: vk && groupId ? () => fetchCommunity(vk, groupId) : skipToken,
    staleTime: 60_000,
    ...usePolling('community'),
  });
}

/** A community's owner id for VK's API, which is negative. VK is asked once for the number of a short name. */
export async function getCommunityOwnerId(cache: QueryClient, vk: VkProxyClient, groupId: string) {
  const known = getCommunityNumber(groupId);
  if (known) return `-${known}`;
  const name = normalizeGroupId(groupId);
  // Several screens can ask at the same time.
  const { id } = await cache.fetchQuery({
    queryKey: ['vk-community-id', name],
    queryFn: () => fetchCommunity(vk, name),
  });
  rememberCommunityNumber(name, String(id));
  return `-${id}`;
}

/** The first community in a reply of `groups.getById`, whose shape depends on the version of VK's API. */
export function unwrapCommunity(reply: unknown): unknown {
  const groups = (reply as { groups?: unknown } | null)?.groups ?? reply;
  return Array.isArray(groups) ? groups[0] : groups;
}
