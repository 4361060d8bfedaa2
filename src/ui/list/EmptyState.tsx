import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

// With the library's own stiffness and mass the text would sway for five seconds.
const spring = { damping: 15, stiffness: 100, mass: 1 };

export type EmptyText = {
  title: string;
  subtitle?: string;
  /** Leads on, above all to a page that the text names. */
  action?: { title: string; onPress: () => void };
};

export function EmptyState({ title, subtitle, action }: EmptyText) {
  const opacity = useSharedValue(0);
  const offset = useSharedValue(24);
  useEffect(() => {
    opacity.set(withSpring(1, spring));
    offset.set(withSpring(0, spring));
  }, [opacity, offset]);
  const rising = useAnimatedStyle(() => ({
    opacity: opacity.get(),
    transform: [{ translateY: offset.get() }],
  }));
  return (
    <Animated.View style={[styles.column, rising]}>
      <AppText variant="heading" centred style={styles.title}>
        {title}
      </AppText>
      {subtitle ? (
        <AppText tone="sub" centred style={styles.subtitle}>
          {subtitle}
        </AppText>
      ) : null}
      {action && (
        <View style={styles.action}>
          <AppButton {...action} variant="secondary" />
        </View>
      )}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  column: {
    alignItems: 'center',
    paddingVertical: Spacing.xxxl,
    paddingHorizontal: Spacing.xxl,
  },
  title: { marginBottom: Spacing.xs },
  subtitle: { lineHeight: 20 },
  action: { marginTop: Spacing.lg },
});
