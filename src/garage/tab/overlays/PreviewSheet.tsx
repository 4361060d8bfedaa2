/*
 * Slides a full-size sheet with a back header and a scrolling body over its parent, and slides it
 * out when it is unmounted. The header and the back press both just call `onClose`; the sheet has
 * no open state of its own, so the parent has to stop rendering it.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import Animated, { SlideInDown, SlideOutDown } from 'react-native-reanimated';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useBackPress } from '@/ui/layout/useBackPress';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';

/** One post's card over the calendar. */
export function PreviewSheet({ onClose, children }: { onClose: () => void; children: ReactNode }) {
  const { colors } = useAppTheme();
  // Added to the bottom padding, so the end of the content can scroll clear of the inset.
  const { bottom } = useScreenInsets();
  useBackPress(onClose);
  return (
    <Animated.View
      entering={SlideInDown.duration(250)}
      exiting={SlideOutDown.duration(200)}
      style={[StyleSheet.absoluteFill, { backgroundColor: colors.bg }]}
    >
      <ScreenHeader onBack={onClose} />
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ paddingTop: Spacing.xs, paddingBottom: Spacing.xl + bottom }}
      >
        {children}
      </ScrollView>
    </Animated.View>
  );
}
