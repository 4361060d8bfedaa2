import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

export function EmptyState({ title, subtitle }: { title: string; subtitle?: string }) {
  const opacity = useSharedValue(0);
  const offset = useSharedValue(24);
  useEffect(() => {
    opacity.set(withSpring(1, { damping: 15 }));
    offset.set(withSpring(0, { damping: 15 }));
  }, [opacity, offset]);
  const rising = useAnimatedStyle(() => ({
    opacity: opacity.get(),
    transform: [{ translateY: offset.get() }],
  }));
  return (
    <Animated.View style={[styles.column, rising]}>
      <AppText variant="heading" style={styles.title}>
        {title}
      </AppText>
      {subtitle ? (
        <AppText tone="sub" style={styles.subtitle}>
          {subtitle}
        </AppText>
      ) : null}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  column: {
    alignItems: 'center',
    paddingVertical: Spacing.xxxl,
    paddingHorizontal: Spacing.xxl,
  },
  title: { textAlign: 'center', marginBottom: Spacing.xs },
  subtitle: { lineHeight: 20, textAlign: 'center' },
});
