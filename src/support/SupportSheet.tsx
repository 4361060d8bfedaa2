import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import Animated, { SlideInDown } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useSupportStore } from '@/navigation/supportStore';
import { ModalWindow } from '@/platform/ModalWindow';
import { FeedbackForm } from '@/support/FeedbackForm';
import { SupportWays } from '@/support/SupportWays';
import { useFeedbackForm } from '@/support/useFeedbackForm';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, IconSize, IconStroke, Radius, Spacing } from '@/ui/tokens';

/** The way to the service's support, mounted once at the root and opened by `openSupport`. */
export function SupportSheet() {
  const { colors } = useAppTheme();
  const insets = useSafeAreaInsets();
  const isOpen = useSupportStore((state) => state.isOpen);
  const closeSheet = useSupportStore((state) => state.close);
  const [isComposing, setIsComposing] = useState(false);
  const form = useFeedbackForm();

  const showWays = () => {
    setIsComposing(false);
    form.leave();
  };
  const close = () => {
    showWays();
    closeSheet();
  };

  if (!isOpen) return null;
  return (
    <ModalWindow transparent animationType="fade" onRequestClose={close}>
      <KeyboardScreen style={styles.layer}>
        <Pressable
          // One stray touch must not cost a typed message.
          onPress={form.hasContent ? undefined : close}
          accessibilityRole="button"
          accessibilityLabel="Закрыть"
          style={styles.backdrop}
        />
        <Animated.View
          entering={SlideInDown.duration(250)}
          style={[
            styles.sheet,
            { backgroundColor: colors.bg, paddingBottom: Spacing.xxl + insets.bottom },
          ]}
        >
          <View style={styles.header}>
            {isComposing && (
              <Pressable
                onPress={showWays}
                hitSlop={12}
                accessibilityRole="button"
                accessibilityLabel="Назад"
              >
                <ChevronLeft size={IconSize.md} strokeWidth={IconStroke} color={colors.accent} />
              </Pressable>
            )}
            <Text accessibilityRole="header" style={[styles.title, { color: colors.text }]}>
              {isComposing ? 'Написать в поддержку' : 'Поддержка'}
            </Text>
            <Pressable
              onPress={close}
              hitSlop={12}
              accessibilityRole="button"
              accessibilityLabel="Закрыть"
            >
              <X size={IconSize.md} strokeWidth={IconStroke} color={colors.sub} />
            </Pressable>
          </View>
          <ScrollView keyboardShouldPersistTaps="handled" style={styles.body}>
            {isComposing ? (
              <FeedbackForm form={form} />
            ) : (
              <SupportWays onWrite={() => setIsComposing(true)} />
            )}
          </ScrollView>
        </Animated.View>
      </KeyboardScreen>
    </ModalWindow>
  );
}

const styles = StyleSheet.create({
  layer: { flex: 1, justifyContent: 'flex-end', backgroundColor: 'rgba(0,0,0,0.4)' },
  backdrop: { flex: 1 },
  sheet: {
    maxHeight: '85%',
    paddingTop: Spacing.lg,
    paddingHorizontal: Spacing.lg,
    borderTopLeftRadius: Radius.xl,
    borderTopRightRadius: Radius.xl,
  },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    minHeight: 32,
    marginBottom: Spacing.lg,
  },
  title: { flex: 1, fontSize: FontSize.xl, fontWeight: '600' },
  body: { flexGrow: 0 },
});
