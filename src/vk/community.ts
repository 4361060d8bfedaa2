import { type QueryClient, skipToken, useQuery } from '@tanstack/react-query';
import type { AxiosRequestConfig } from 'axios';
import { VkApiError } from '@/core/api/VkApiError';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { getCommunityNumber, normalizeGroupId } from '@/core/community/communityIds';
import { rememberCommunityNumber } from '@/core/community/communityNumbers';
import { VkCommunitySchema } from '@/records/vk/vk';
import { usePolling } from '@/ui/usePolling';
import { unwrapCommunity } from './unwrapCommunity';

const NOT_FOUND = 104;
/** What VK says of a community that doesn't exist, unless it answers without one. */
const UNKNOWN_CODES = [100, 125];

/** It is connected, so nobody has just typed its address. */
const GONE_TEXT =
  'ВКонтакте больше не находит это сообщество: его удалили, или у него новое короткое имя';

async function fetchCommunity(vk: VkProxyClient, groupId: string, config?: AxiosRequestConfig) {
  const method = 'groups.getById';
  const params = {
    group_id: normalizeGroupId(groupId),
    fields: 'status,description,members_count,photo_200,cover',
  };
  const reply = await vk.call(method, params, config).catch((error) => {
    if (!(error instanceof VkApiError && UNKNOWN_CODES.includes(error.code))) throw error;
  });
  const community = unwrapCommunity(reply);
  if (!community) throw new VkApiError(NOT_FOUND, GONE_TEXT, method);
  return VkCommunitySchema.parse(community);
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
    // The lists that need the number retry by themselves, and would wait for the retries of each retry.
    retry: false,
  });
  rememberCommunityNumber(name, String(id));
  return `-${id}`;
}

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
    const { id } = await fetchCommunity(vk, typedId, { timeout: 10_000 });
    rememberCommunityNumber(typedId, String(id));
    return String(id);
  } catch (error) {
    return error instanceof VkApiError && error.code === NOT_FOUND ? null : typedId;
  }
}
