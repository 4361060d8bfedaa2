import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { AppState } from 'react-native';
import { isRateLimitPaused, tellRateLimitPause } from '../api/rateLimit';

const DEFAULT_INTERVAL_MS = 300_000;
const MIN_AWAY_MS = 120_000;

type Refresh = () => unknown;

type Options = {
  /** Runs on pull-to-refresh. */
  onRefresh: Refresh;
  /** Runs by itself; must handle its own errors. Without it `onRefresh` does both. */
  onBackgroundRefresh?: Refresh;
  intervalMs?: number;
  enabled?: boolean;
};

/** Refreshes a screen by a timer while the app is open, and when it comes back after more than two minutes. */
export function useAutoRefresh({
  onRefresh,
  onBackgroundRefresh = onRefresh,
  intervalMs = DEFAULT_INTERVAL_MS,
  enabled = true,
}: Options) {
  const [refreshing, setRefreshing] = useState(false);
  const refreshByItself = useEffectEvent(() => {
    if (!isRateLimitPaused()) void onBackgroundRefresh();
  });

  useEffect(() => {
    if (!enabled) return;
    const timer = setInterval(() => {
      if (AppState.currentState === 'active') refreshByItself();
    }, intervalMs);
    return () => clearInterval(timer);
  }, [enabled, intervalMs]);

  useEffect(() => {
    if (!enabled) return;
    let leftAt = 0;
    const subscription = AppState.addEventListener('change', (state) => {
      if (state !== 'active') {
        leftAt = Date.now();
        return;
      }
      const isBackLate = leftAt > 0 && Date.now() - leftAt >= MIN_AWAY_MS;
      leftAt = 0;
      if (isBackLate) refreshByItself();
    });
    return () => subscription.remove();
  }, [enabled]);

  const latest = useRef(onRefresh);
  useEffect(() => {
    latest.current = onRefresh;
  });
  // A stable callback: lists take it as a prop.
  const [handleRefresh] = useState(() => async () => {
    setRefreshing(true);
    tellRateLimitPause();
    try {
      await latest.current();
    } finally {
      setRefreshing(false);
    }
  });

  return { refreshing, handleRefresh };
}
