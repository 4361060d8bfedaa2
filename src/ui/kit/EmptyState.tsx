/*
 * Shows a centred title with an optional second line, which fade in while they rise into place.
 * Two shared values hold the opacity and the offset; an effect starts their springs, and the
 * animated style reads them on each frame without rendering the component again.
 */
import { useEffect } from 'react';
import { StyleSheet, Text } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Spacing } from '@/ui/tokens';

export function EmptyState({ title, subtitle }: { title: string; subtitle?: string }) {
  const { colors } = useAppTheme();
  const opacity = useSharedValue(0);
  const offset = useSharedValue(24);
  // Shared values keep their identity between renders, so the springs start once per mount. A
  // changed title appears without a new animation; a new `key` would replay it.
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
      <Text style={[styles.title, { color: colors.text }]}>{title}</Text>
      {subtitle ? <Text style={[styles.subtitle, { color: colors.sub }]}>{subtitle}</Text> : null}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  column: {
    alignItems: 'center',
    paddingVertical: Spacing.xxxl,
    paddingHorizontal: Spacing.xxl,
  },
  title: {
    fontSize: FontSize.xl,
    fontWeight: '600',
    textAlign: 'center',
    marginBottom: Spacing.xs,
  },
  subtitle: { fontSize: FontSize.body, lineHeight: 20, textAlign: 'center' },
});
