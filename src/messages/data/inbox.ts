import type { QueryClient } from '@tanstack/react-query';
import { createVkProxyApi, type VkProxyClient } from '@/core/api/vkProxy';
import { getCommunityOwnerId } from '@/vk/community';

/** The messages of one community: `groupId` is its id in the settings, `vk` a client that uses its key. */
export type Inbox = { groupId: string; vk: VkProxyClient };

export const openInbox = (groupId: string): Inbox => ({
  groupId,
  vk: createVkProxyApi('community', groupId),
});

/** The numeric id of the community, for which the settings may have a short name. */
export const inboxNumber = async (client: QueryClient, { groupId, vk }: Inbox): Promise<number> =>
  Math.abs(Number(await getCommunityOwnerId(client, vk, groupId)));
