import { skipToken, useQuery } from '@tanstack/react-query';
import { isAxiosError } from 'axios';
import { api } from '@/core/api/api';
import { validateListReply } from '@/core/api/validateReply';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';
import { buildStatsData, parseDay, type VkStatsData } from './vkStatsData';

const STATS_UNAVAILABLE = 'stats_unavailable';

/** True if VK currently refuses the statistics of this community, as opposed to a failed request. */
function isStatsUnavailable(error: unknown): boolean {
  if (!isAxiosError(error) || error.response?.status !== 409) return false;
  return JSON.stringify(error.response.data ?? '').includes(STATS_UNAVAILABLE);
}

/** VK's statistics of a community for the last `days` days. */
export function useVkStats(groupId: string | null, days = 7) {
  return useQuery({
    queryKey: ['vk-stats-fresh', groupId, days],
    queryFn: groupId ? () => loadStats(groupId, days) : skipToken,
    subscribed: useIsInFront(),
    retry: 1,
    meta: { silent: true },
  });
}

async function loadStats(groupId: string, days: number): Promise<VkStatsData> {
  try {
    const { data } = await api.get(`/vk/stats/fresh/${encodeURIComponent(groupId)}`, {
      params: { days },
    });
    const arrived = validateListReply(data ?? [], parseDay);
    return buildStatsData(arrived.sort((a, b) => (a.date < b.date ? -1 : 1)));
  } catch (error) {
    if (isStatsUnavailable(error)) return { ...buildStatsData([]), unavailable: true };
    throw error;
  }
}
