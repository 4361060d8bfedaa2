import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import Animated, { SlideInDown, SlideOutDown } from 'react-native-reanimated';
import { BackButton } from '@/ui/kit/BackButton';
import { useBackPress } from '@/ui/layout/useBackPress';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';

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
      <View style={styles.header}>
        <BackButton onPress={onClose} />
      </View>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
        {children}
      </ScrollView>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: 'row', paddingHorizontal: Spacing.lg },
  content: { paddingTop: Spacing.xs, paddingBottom: Spacing.xl },
});
