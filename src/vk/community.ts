import { type QueryClient, skipToken, useQuery } from '@tanstack/react-query';
import { VkApiError } from '@/core/api/VkApiError';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { getCommunityNumber, normalizeGroupId } from '@/core/community/communityIds';
import { rememberCommunityNumber } from '@/core/community/communityNumbers';
import { VkCommunitySchema } from '@/records/vk/vk';
import { usePolling } from '@/ui/usePolling';
import { unwrapCommunity } from './unwrapCommunity';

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

/** VK's error codes for a community that doesn't exist. */
const UNKNOWN_COMMUNITY = [100, 125];

/**
 * The number of a community whose short name was typed, for it is stored by its number. The name itself while VK can't
 * be asked, and null when VK knows no such community.
 */
export async function findTypedCommunity(
  vk: VkProxyClient | undefined,
  typedId: string,
): Promise<string | null> {
  if (!vk || getCommunityNumber(typedId) === typedId) return typedId;
  try {
    const reply = await vk.call('groups.getById', { group_id: typedId }, { timeout: 10_000 });
    const community = unwrapCommunity(reply);
    if (!community) return null;
    const number = String(VkCommunitySchema.parse(community).id);
    rememberCommunityNumber(typedId, number);
    return number;
  } catch (error) {
    return error instanceof VkApiError && UNKNOWN_COMMUNITY.includes(error.code) ? null : typedId;
  }
}
