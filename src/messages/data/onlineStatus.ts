import { skipToken, useMutation, useQuery } from '@tanstack/react-query';
import { z } from 'zod';
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { hasCommunityToken } from '@/core/api/vkProxy';
import { verifyWrite } from '@/core/api/writeOutcome';
import { useSettings } from '@/core/settings/settings';
import { lazyObject } from '@/records/lazyObject';
import { useWantedValue } from '@/ui/form/useWantedValue';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';

const OnlineSchema = lazyObject(() => ({ online: z.boolean() }));

const statusKey = (groupId: string | null) => ['vk-online-status', groupId] as const;

async function fetchOnline(groupId: string) {
  const { data } = await api.get(`/vk/messages/online-status/${encodeURIComponent(groupId)}`);
  return validateReply(data, OnlineSchema).online;
}

async function setOnline(group_id: string, enable: boolean) {
  const { data } = await api.post('/vk/messages/online', { group_id, enable });
  return validateReply(data, OnlineSchema).online;
}

/** Whether VK shows the community's messages as answered at once; needs the community's key. */
export function useOnlineStatus(groupId: string | null, enabled = true) {
  return useQuery({
    queryKey: statusKey(groupId),
    queryFn: groupId ? () => fetchOnline(groupId) : skipToken,
    enabled,
    subscribed: useIsInFront(),
    staleTime: 60_000,
    retry: false,
  });
}

type Toggle = { groupId: string; enable: boolean };

/** Doesn't show failures; the screen does. */
export function useToggleOnline() {
  return useMutation({
    // One after the other, so that a switch flipped twice ends as the user left it.
    scope: { id: 'vk-online' },
    mutationFn: ({ groupId, enable }: Toggle) =>
      verifyWrite(setOnline(groupId, enable), async () =>
        (await fetchOnline(groupId)) === enable ? enable : undefined,
      ),
    onSuccess: async (online, { groupId }, _ahead, { client }) => {
      // A status asked for before the change may arrive after it.
      await client.cancelQueries({ queryKey: statusKey(groupId) });
      client.setQueryData(statusKey(groupId), online);
    },
    // After a failure the outcome may be unknown, so the status is fetched.
    onError: (_error, { groupId }, _ahead, { client }) =>
      client.invalidateQueries({ queryKey: statusKey(groupId) }),
    meta: { silent: true },
  });
}

/** The state of one community's switch; `askForKey` leads to the key that it needs and may lack. */
export function useOnlineSwitch(
  groupId: string,
  askForKey: (groupId: string, feature: string) => boolean,
) {
  const { data: settings } = useSettings({ snapshot: true });
  const status = useOnlineStatus(groupId, hasCommunityToken(settings, groupId));
  const { mutateAsync } = useToggleOnline();
  const { value, ask } = useWantedValue({
    id: `online ${groupId}`,
    stored: status.data ?? false,
    queryKey: statusKey(groupId),
  });
  return {
    isLoading: status.isLoading,
    value,
    /** Without an answer nobody knows whether it is on. */
    error:
      status.isError && status.data === undefined
        ? 'Не получилось узнать, онлайн ли сообщество'
        : undefined,
    retry: () => void status.refetch(),
    async toggle(pressed: boolean) {
      if (askForKey(groupId, '«Онлайн»')) return;
      await ask(
        pressed,
        (enable) => mutateAsync({ groupId, enable }),
        'Статус «Онлайн» не изменён',
      );
    },
  };
}
