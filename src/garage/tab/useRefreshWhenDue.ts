import { useEffect, useEffectEvent } from 'react';
import { isRateLimitPaused } from '@/core/api/rateLimit';
import type { GarageItem } from '@/records/posts/garage';
import { useNow } from '@/ui/useNow';

/** One that is still there after so long will be met by the next reload like any other. */
const LOOKED_FOR_MS = 600_000;

/** The service sends planned posts by itself: once the time of one has come, the list is loaded anew. */
export function useRefreshWhenDue(items: readonly GarageItem[], refresh: () => Promise<unknown>) {
  const minute = useNow().getTime();
  const look = useEffectEvent(() => {
    const isDue = ({ status, scheduled_at }: GarageItem) => {
      const late = Date.now() - Date.parse(scheduled_at ?? '');
      return status !== 'sent' && status !== 'failed' && late >= 0 && late < LOOKED_FOR_MS;
    };
    if (!isRateLimitPaused() && items.some(isDue)) void refresh();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: once a minute.
  useEffect(() => look(), [minute]);
}
