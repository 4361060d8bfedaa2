import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { RefreshControl } from 'react-native';
import { tellRateLimitPause } from '@/core/api/rateLimit';
import { reloadSettings } from '@/core/settings/settings';
import { useAppTheme } from '@/ui/ThemeProvider';

/**
 * The `refreshControl` of a list or a scroll view. A pull fetches the settings too, and with them the active community
 * that was chosen on another device. `coveredTop` is the height of what covers the list's top.
 */
export function usePullToRefresh(refresh: () => Promise<unknown>, coveredTop = 0) {
  const { colors, ink } = useAppTheme();
  const client = useQueryClient();
  const [isPulled, setIsPulled] = useState(false);
  return (
    <RefreshControl
      refreshing={isPulled}
      progressViewOffset={coveredTop}
      onRefresh={() => {
        setIsPulled(true);
        tellRateLimitPause();
        void reloadSettings(client);
        void refresh().finally(() => setIsPulled(false));
      }}
      colors={[ink.accent]}
      tintColor={ink.accent}
      progressBackgroundColor={colors.g1}
    />
  );
}
