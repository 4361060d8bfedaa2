import { skipToken, useMutation, useQuery } from '@tanstack/react-query';
import { z } from 'zod';
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { lazyObject } from '@/records/lazyObject';

const OnlineSchema = lazyObject(() => ({ online: z.boolean() }));

const statusKey = (groupId: string | null) => ['vk-online-status', groupId] as const;

/** Whether VK shows the community's messages as answered at once; needs the community's key. */
export function useOnlineStatus(groupId: string | null, enabled = true) {
  return useQuery({
    queryKey: statusKey(groupId),
    queryFn: groupId
      ? async () => {
          const { data } = await api.get(`/vk/messages/online-status/${groupId}`);
          return validateReply(data, OnlineSchema).online;
        }
      : skipToken,
    enabled,
    staleTime: 60_000,
    retry: false,
  });
}

type Toggle = { groupId: string; enable: boolean };

/** The screen tells a failure itself. */
export function useToggleOnline() {
  return useMutation({
    mutationFn: async ({ groupId, enable }: Toggle) => {
      const { data } = await api.post('/vk/messages/online', { group_id: groupId, enable });
      return validateReply(data, OnlineSchema).online;
    },
    onSuccess: async (online, { groupId }, _ahead, { client }) => {
      // A status asked for before the change may arrive after it.
      await client.cancelQueries({ queryKey: statusKey(groupId) });
      client.setQueryData(statusKey(groupId), online);
    },
    // Without an answer nobody knows which way the switch stands now.
    onError: (_error, { groupId }, _ahead, { client }) =>
      client.invalidateQueries({ queryKey: statusKey(groupId) }),
    meta: { silent: true },
  });
}
