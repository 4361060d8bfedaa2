import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { rateLimitMessage, useRateLimitPause } from '@/core/api/rateLimit';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

/** Wraps skeletons: tells screen readers once that the screen is loading, and shows why a rate limit delays it. */
export function SkeletonFrame({ children }: { children: ReactNode }) {
  const pause = useRateLimitPause();
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={pause > 0 ? rateLimitMessage(pause) : 'Загрузка'}
      aria-busy
      style={styles.frame}
    >
      {pause > 0 && (
        <AppText tone="sub" style={styles.pause}>
          {rateLimitMessage(pause)}
        </AppText>
      )}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { paddingHorizontal: Spacing.lg, paddingTop: Spacing.md },
  pause: { textAlign: 'center', marginBottom: Spacing.md },
});
