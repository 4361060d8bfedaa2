import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import type { ReactNode } from 'react';
import { Pressable, ScrollView, StyleSheet, Text } from 'react-native';
import Animated, { SlideInDown, SlideOutDown } from 'react-native-reanimated';
import { useBackPress } from '@/ui/layout/useBackPress';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, IconSize, IconStroke, Spacing } from '@/ui/tokens';

/** One post's card over the calendar. */
export function PreviewSheet({ onClose, children }: { onClose: () => void; children: ReactNode }) {
  const { colors } = useAppTheme();
  useBackPress(onClose);
  return (
    <Animated.View
      entering={SlideInDown.duration(250)}
      exiting={SlideOutDown.duration(200)}
      style={[StyleSheet.absoluteFill, { backgroundColor: colors.bg }]}
    >
      <Pressable
        onPress={onClose}
        hitSlop={8}
        accessibilityRole="button"
        accessibilityLabel="Назад"
        style={({ pressed }) => [styles.back, pressed && styles.pressed]}
      >
        <ChevronLeft size={IconSize.md} strokeWidth={IconStroke} color={colors.accent} />
        <Text style={[styles.backText, { color: colors.accent }]}>Назад</Text>
      </Pressable>
      <ScrollView contentContainerStyle={styles.content}>{children}</ScrollView>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  back: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    minHeight: 52,
    paddingHorizontal: Spacing.sm,
  },
  pressed: { opacity: 0.6 },
  backText: { fontSize: FontSize.lg, fontWeight: '500' },
  content: { paddingTop: Spacing.xs, paddingBottom: Spacing.xl },
});
