import { useQuery } from '@tanstack/react-query';
import { createVkProxyApi, hasCommunityToken } from '@/core/api/vkProxy';
import { useSettings } from '@/core/settings/settings';
import { usePolling } from '@/ui/usePolling';

/** The prefix of the counts of all communities. */
export const UNREAD_COUNT_KEY = ['vk-msg-unread-badge'] as const;

/** How many of the community's conversations are unread; needs the community's key. */
export function useUnreadBadge(groupId: string | null | undefined) {
  const { data: settings } = useSettings({ snapshot: true });
  const hasKey = hasCommunityToken(settings, groupId);
  const { data } = useQuery({
    queryKey: [...UNREAD_COUNT_KEY, groupId],
    queryFn: async () => {
      const vk = createVkProxyApi('community', groupId ?? undefined);
      const params = { count: 1, filter: 'unread' };
      const reply = await vk.call<{ count?: number }>('messages.getConversations', params);
      return Number(reply.count) || 0;
    },
    enabled: hasKey,
    staleTime: 30_000,
    ...usePolling('unreadMessages'),
    // A failure isn't shown, because the user hasn't asked for this count.
    meta: { silent: true },
  });
  // The last count would stay after the community was disconnected.
  return { data: hasKey ? data : undefined };
}
