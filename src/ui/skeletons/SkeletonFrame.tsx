import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { rateLimitMessage, useRateLimitPause } from '@/core/api/rateLimit';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

/** Says "loading" once to a screen reader, in place of a heap of empty blocks, and why it takes long. */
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
