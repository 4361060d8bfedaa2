import type { QueryClient } from '@tanstack/react-query';
import { createVkProxyApi, type VkProxyClient } from '@/core/api/vkProxy';
import { getCommunityOwnerId } from '@/vk/community';

/** One community's messages at VK: `groupId` is the community as the settings name it, `vk` speaks with its key. */
export type Inbox = { groupId: string; vk: VkProxyClient };

export const openInbox = (groupId: string): Inbox => ({
  groupId,
  vk: createVkProxyApi('community', groupId),
});

/** The community's number: the settings may name it by its address. */
export const inboxNumber = async (client: QueryClient, { groupId, vk }: Inbox): Promise<number> =>
  Math.abs(Number(await getCommunityOwnerId(client, vk, groupId)));
