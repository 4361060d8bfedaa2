import { useQuery } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { useNow } from '@/ui/useNow';
import { usePolling } from '@/ui/usePolling';

export const LAST_POST_TIME_PREFIX = ['vk-last-post-time'] as const;

const MINUTE_MS = 60_000;

type LastPost = { last_post_at: string | null; post_url: string | null };

/** How long ago the community last published, updated every minute. */
export function useLastPostTime(groupId: string | null, enabled: boolean) {
  const now = useNow();
  const query = useQuery({
    queryKey: [...LAST_POST_TIME_PREFIX, groupId],
    queryFn: async () => {
      const address = `/vk/last-post-time?group_id=${encodeURIComponent(groupId ?? '')}`;
      return (await api.get<LastPost>(address)).data;
    },
    enabled: Boolean(groupId) && enabled,
    retry: false,
    staleTime: MINUTE_MS,
    ...usePolling('lastPost'),
    meta: { silent: true },
  });
  return {
    ...query,
    minutesAgo: calcMinutesAgo(query.data?.last_post_at, now),
    postUrl: query.data?.post_url ?? null,
  };
}

function calcMinutesAgo(lastPostAt: string | null | undefined, now: Date): number | null {
  const time = Date.parse(lastPostAt ?? '');
  if (Number.isNaN(time)) return null;
  return Math.max(0, Math.floor((now.getTime() - time) / MINUTE_MS));
}

export function formatMinutesAgo(minutes: number): string {
  if (minutes < 1) return 'только что';
  if (minutes < 60) return `${minutes} мин. назад`;
  if (minutes >= 1440) return `${Math.floor(minutes / 1440)} дн. назад`;
  const rest = minutes % 60;
  return `${Math.floor(minutes / 60)} ч. ${rest > 0 ? `${rest} мин. ` : ''}назад`;
}
