/*
 * Loads the daily activity of a community and adds it up to two totals, joined and left. Without a
 * community the query stays idle. A refusal by VK becomes an empty list before parsing, so it ends
 * as two zeros and not as an error.
 */
import { skipToken, useQuery } from '@tanstack/react-query';
import { isAxiosError } from 'axios';
import { z } from 'zod';
import { api } from '@/core/api/api';
import { lazyObject } from '@/records/lazyObject';

const STATS_UNAVAILABLE = 'stats_unavailable';

/**
 * A missing or non-numeric figure counts as 0 and doesn't fail the whole reply.
 */
const figure = () => z.number().catch(0);

const DaySchema = lazyObject(() => ({
  activity: z
    .object({ subscribed: figure(), unsubscribed: figure() })
    .catch({ subscribed: 0, unsubscribed: 0 }),
}));

/** VK may refuse the figures of a community for now, which is no failure of the request. */
function isStatsUnavailable(error: unknown): boolean {
  if (!isAxiosError(error) || error.response?.status !== 409) return false;
  // Finds the code in a body of text as well as in an object. The fallback is needed because
  // `JSON.stringify(undefined)` gives undefined, which has no `includes`.
  return JSON.stringify(error.response.data ?? '').includes(STATS_UNAVAILABLE);
}

/** Who joined and left a community within the last days. */
export function useVkStats(groupId: string | null, days = 7) {
  return useQuery({
    queryKey: ['vk-stats-fresh', groupId, days],
    queryFn: groupId ? () => loadStats(groupId, days) : skipToken,
    retry: 1,
    meta: { silent: true },
  });
}

async function loadStats(groupId: string, days: number) {
  const reply = await api
    .get(`/vk/stats/fresh/${groupId}`, { params: { days } })
    .catch((error: unknown) => {
      // Has the shape of a reply, so the parsing below needs no special case. Other errors go on
      // to the query, which retries once.
      if (isStatsUnavailable(error)) return { data: [] };
      throw error;
    });
  const activities = z.array(DaySchema).parse(reply.data ?? []);
  // Days with 3, 0 and 2 give 5; no days give 0.
  const sum = (key: 'subscribed' | 'unsubscribed') =>
    activities.reduce((total, { activity }) => total + activity[key], 0);
  return { totals: { subscribed: sum('subscribed'), unsubscribed: sum('unsubscribed') } };
}
